#include <array>
#include <cstdlib>
#include <filesystem>
#include <pwd.h>
#include <unistd.h>

#include "core/NException.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"
#include "streams/NStreamReader.h"

namespace {

/** A folder as the environment or the user database names it, or nothing when that is no absolute path. */
NString AbsoluteFolder(const char* path) {
    return path && *path == '/' ? NFile::GetFullPath(NFromUTF8(path)) : NString();
}

NString FolderFrom(const char* variable) { return AbsoluteFolder(std::getenv(variable)); }

/** What the user database knows, for services and containers that start without a HOME. */
NString HomeOfAccount() {
    std::array<char, 16384> texts;
    passwd account{};
    passwd* found = nullptr;
    getpwuid_r(getuid(), &account, texts.data(), texts.size(), &found);
    return found ? AbsoluteFolder(found->pw_dir) : NString();
}

NString HomeFolder() {
    NString home = FolderFrom("HOME");
    if (home.IsEmpty()) home = HomeOfAccount();
    if (home.IsEmpty()) throw NException("Could not retrieve system path.");
    return home;
}

/** The folder that an environment variable names, or else one in the user's home. */
NString FolderFromOrInHome(const char* variable, const NString& inHome) {
    const NString folder = FolderFrom(variable);
    return folder.IsEmpty() ? NFile::CombinePath(HomeFolder(), inHome) : folder;
}

/** Looks for a line like XDG_DESKTOP_DIR="$HOME/Desktop". */
NString FindFolder(const NString& list, const NString& variable) {
    NStdFileStream stream(list);
    NStreamReader reader(stream, NEncoding::GetCodec("utf-8"));
    for (NString line; reader.ReadLine(line);) {
        const NStringList parts = line.Split(u'"');
        if (parts.Count() < 2 || parts[0] != variable + "=") continue;
        NString folder = parts[1];
        folder.Replace("$HOME", HomeFolder());
        return NFile::GetFullPath(folder);
    }
    return HomeFolder();
}

/** Some folders have names in the user's language. Not everybody has the list that tells them. */
NString NamedFolder(const NString& variable) {
    const NString list =
        NFile::CombinePath(FolderFromOrInHome("XDG_CONFIG_HOME", ".config"), "user-dirs.dirs");
    return NGuard(HomeFolder(), [&] { return FindFolder(list, variable); });
}

}  // namespace

NString NFile::GetSystemPath(NSystemFolder folder) {
    switch (folder) {
        case NSystemFolder::CommonData:
            return "/usr/share/Tarvik";
        case NSystemFolder::UserData:
            return CombinePath(FolderFromOrInHome("XDG_DATA_HOME", ".local/share"), "Tarvik");
        case NSystemFolder::Home:
            return HomeFolder();
        case NSystemFolder::Documents:
            return NamedFolder("XDG_DOCUMENTS_DIR");
        case NSystemFolder::Desktop:
            return NamedFolder("XDG_DESKTOP_DIR");
        case NSystemFolder::Fonts:
            return "/usr/share/fonts";
        case NSystemFolder::Temporary:
            const NString named = FolderFrom("TMPDIR");
            return named.IsEmpty() ? "/tmp" : named;
    }
    throw NException("Could not retrieve system path.");
}

bool NFile::HoldsHome(const NString& folder) {
    std::error_code error;
    const std::string home = NGuard(std::string(), [] { return NToUTF8(HomeFolder()); });
    std::filesystem::path above = std::filesystem::canonical(home, error);
    while (above.has_relative_path() && !equivalent(above, NToUTF8(folder), error))
        above = above.parent_path();
    return !above.empty() && equivalent(above, NToUTF8(folder), error);
}
