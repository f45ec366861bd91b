/*
 * Reads, changes and replaces XML files that several programs may touch at once. A folder lock
 * keeps out those that use the same lock, and a file version taken before reading lets the save
 * notice the others. An update then starts over, while a repair gives up with an exception.
 * Reading and updating throw for a damaged file before anything is saved.
 */
#include "xml/NUpdateXMLFile.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"
#include "streams/NFileVersion.h"
#include "streams/NFolderLock.h"
#include "streams/NStdFileStream.h"

NDamagedFile::NDamagedFile(const NString& damagedPath, const NString& problem)
    : NException(NFormatText(NTranslate("File \"{0}\" is damaged and was left as it is. {1}"), damagedPath,
                             problem)),
      path(damagedPath) {}

bool NHasSharedFile(const NString& path) {
    const NString link = NFile::FindBrokenLink(path);
    if (link.IsEmpty()) return NFile::Exists(path);
    throw NException(
        NFormatText(NTranslate("\"{0}\" cannot be found. Is its disk connected? If it is gone for "
                               "good, delete the link \"{1}\"."),
                    NFile::FollowLinks(link), link));
}

NXMLItem NReadSharedXMLFile(const NString& path) {
    NXMLItem document;
    if (!NHasSharedFile(path)) return document;
    const NString problem = document.RecoverFromFile(path);
    if (problem.IsEmpty()) return document;
    // What was recovered is dropped here, so a caller cannot save the partial document over the
    // file.
    throw NDamagedFile(path, problem);
}

/** False when another program has put a file in place since. */
static bool Save(const NXMLItem& document, const NString& path, NXMLForm form, const NFileVersion& older) {
    NStdFileStream file(path, NStdFileStream::Mode::Create);
    document.SaveToStream(file, form);
    return file.CloseOver(older);
}

NXMLItem NUpdateXMLFile(const NString& path, const std::function<void(NXMLItem& document)>& change,
                        NXMLForm form) {
    const NString target = NFile::FollowLinks(NFile::GetFullPath(path));
    const NString folder = NFile::ExtractDirectory(target);
    // Asks about the path as given: in `target` the links are already followed, and a broken one
    // would pass for a missing file.
    if (!NHasSharedFile(path)) NFile::CreatePath(folder);
    const NFolderLock lock(folder);
    constexpr int mostAttempts = 100;
    for (int attempt = 0; attempt < mostAttempts; ++attempt) {
        // Must come before the read. A file that is replaced between the two then makes the save
        // fail, instead of being overwritten unseen.
        const NFileVersion before(target);
        NXMLItem document = NReadSharedXMLFile(target);
        change(document);
        if (Save(document, target, form, before)) return document;
    }
    throw NException(NFormatText(NTranslate("Another program changes file \"{0}\" all the time."), target));
}

void NRepairXMLFile(const NString& path) {
    const NString target = NFile::FollowLinks(NFile::GetFullPath(path));
    const NFolderLock lock(NFile::ExtractDirectory(target));
    const NFileVersion before(target);
    NXMLItem document(NFile::RemoveExtension(target));
    if (document.RecoverFromFile(target).IsEmpty()) return;  // another instance was first
    // The copy comes before the save, which replaces the damaged content.
    NFile::Copy(target, NFile::FindFreePath(target + ".damaged"));
    // There is no second attempt, as the document was recovered from content that is no longer
    // there.
    if (!Save(document, target, NXMLForm::Indented, before))
        throw NException(NFormatText(NTranslate("Another program has just changed file \"{0}\"."), target));
}
