// Makes a resource package of the files that a list names.
#include <cstdio>

#include "module/NResourcePackage.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

static NResourcePackage Pack(const NString& listPath) {
    const NString folder = NFile::ExtractDirectory(NFile::GetFullPath(listPath));
    NStdFileStream list(listPath);
    NXMLItem definition("solution");
    NXMLItem& resources = definition.AddSubItem("resources");
    NMemoryStream data;

    for (NString line; list.ReadTextLine(line);) {
        if (line.IsEmpty() || line[0] == u'#') continue;
        const NStringList words = line.Split(u' ');
        const NString& file = words[1];
        NXMLItem& element = resources.AddSubItem(words[0]);
        element.SetAttribute("id", NFile::RemoveExtension(file));
        if (!NResourcePackage::IsResource(element)) {
            element.SetAttribute("filename", file);
            continue;
        }
        const std::int64_t offset = data.GetPosition();
        NStdFileStream(NFile::CombinePath(folder, file)).CopyTo(data);
        element.SetAttribute("offset", offset);
        element.SetAttribute("size", data.GetPosition() - offset);
    }
    return {std::move(definition), data.GetSharedBlock()};
}

int main(int count, char** arguments) {
    if (count != 3) {
        std::fputs("Usage: packer LIST PACKAGE\n", stderr);
        return 1;
    }
    try {
        const NResourcePackage package = Pack(NFromUTF8(arguments[1]));
        NStdFileStream file(NFromUTF8(arguments[2]), NStdFileStream::Mode::Create);
        package.Save(file, NBinaryForm::Plain);
        file.Close();
    } catch (const NException& exception) {
        std::fprintf(stderr, "%s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
}
