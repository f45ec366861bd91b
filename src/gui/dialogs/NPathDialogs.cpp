#include "gui/dialogs/NPathDialogs.h"

#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NEditTextDialog.h"
#include "gui/dialogs/NTellFailure.h"
#include "streams/NFile.h"

std::optional<NString> NPathDialogs::Rename(NControl& owner, const NString& path,
                                            const NString& hiddenExtension) {
    const NString oldName =
        hiddenExtension.IsEmpty() ? NFile::ExtractFileName(path) : NFile::RemoveExtension(path);
    const NString format = NFile::DirectoryExists(path) ? NTranslate("Rename the directory \"{0}\" to")
                                                        : NTranslate("Rename the file \"{0}\" to");
    std::optional<NString> name =
        NEditTextDialog::Run(&owner, oldName, {.info = NFormatText(format, oldName)});
    if (!name) return {};
    name->Trim();
    if (name->IsEmpty()) return {};
    if (!hiddenExtension.IsEmpty()) *name += "." + hiddenExtension;

    std::optional<NString> newPath;
    NTellFailure(owner, [&] {
        const NString target = NFile::GetPathInside(NFile::ExtractDirectory(path), *name);
        NFile::Rename(path, target);
        newPath = target;
    });
    return newPath;
}

bool NPathDialogs::Delete(NControl& owner, const NString& path, const NString& shownName) {
    const NString question =
        NFile::DirectoryExists(path)
            ? NTranslate("Are you sure you want to delete the directory \"{0}\" and all subdirectories?")
            : NTranslate("Are you sure you want to delete the file \"{0}\"?");
    if (!NMessageDialogWindow::ShowQuestion(NFormatText(question, shownName), &owner)) return false;
    NTellFailure(owner, [&] { NFile::ForEachFile(path, NFile::Remove); });
    return true;
}
