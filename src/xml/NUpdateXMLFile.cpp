#include "xml/NUpdateXMLFile.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"
#include "streams/NFolderLock.h"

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
    const NString folder = NFile::ExtractDirectory(NFile::GetFullPath(path));
    NFile::CreatePath(folder);
    const NFolderLock lock(folder);
    NXMLItem document = NReadSharedXMLFile(path);
    change(document);
    document.SaveToFile(path, form);
    return document;
}
