#pragma once

#include <optional>

#include "core/NString.h"

class NControl;

/** Changes files and folders as the user wants it, and tells when that fails. */
struct NPathDialogs {
    /** Asks for a new name, and returns the path that the file or folder has then. The extension stays. */
    static std::optional<NString> Rename(NControl& owner, const NString& path,
                                         const NString& hiddenExtension = {});
    /** Asks before it deletes a file, or a folder with all that is inside. False when it was kept. */
    static bool Delete(NControl& owner, const NString& path, const NString& shownName);
};
