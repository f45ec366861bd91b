#include "xml/NUpdateXMLFile.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"
#include "streams/NFileVersion.h"
#include "streams/NFolderLock.h"
#include "streams/NStdFileStream.h"

NXMLItem NReadSharedXMLFile(const NString& path) {
    NXMLItem document;
    if (!NFile::Exists(path)) return document;
    const NString problem = document.RecoverFromFile(path);
    if (problem.IsEmpty()) return document;
    throw NException(
        NFormatText(NTranslate("File \"{0}\" is damaged and was left as it is. {1}"), path, problem));
}

NXMLItem NUpdateXMLFile(const NString& path, const std::function<void(NXMLItem& document)>& change,
                        NXMLForm form) {
    const NString target = NFile::FollowLinks(NFile::GetFullPath(path));
    const NString folder = NFile::ExtractDirectory(target);
    NFile::CreatePath(folder);
    const NFolderLock lock(folder);
    constexpr int mostAttempts = 100;
    for (int attempt = 0; attempt < mostAttempts; ++attempt) {
        const NFileVersion before(target);
        NXMLItem document = NReadSharedXMLFile(target);
        change(document);
        NStdFileStream file(target, NStdFileStream::Mode::Create);
        document.SaveToStream(file, form);
        if (file.CloseOver(before)) return document;
    }
    throw NException(NFormatText(NTranslate("Another program changes file \"{0}\" all the time."), target));
}
