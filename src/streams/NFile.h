#pragma once

#include <functional>

#include "streams/NFileFilter.h"

class NEventTarget;

/** Well-known folders of the system and of the user. */
enum class NSystemFolder {
    CommonData = 0,  // of this maker, for all users
    UserData = 1,    // of this maker, for one user
    Home = 2,
    Documents = 4,
    Desktop = 12,
    Fonts = 14,
    Temporary = 15
};

/** What a list of files shows. */
struct NFileListing {
    bool hasDirectories = true;
    bool hasFiles = true;
    bool isRecursive = false;
    NList<NFileFilter> filters = {};  // files that one of them accepts, or all when there are none
    NString base = {};                // where the names begin; without it they are full paths
    std::function<bool(const NString& directory)> isWanted = {};  // asked for each folder before it is listed
};

/** Files, folders and their paths, whose parts stand between "/". The empty path holds the root folder. */
class NFile {
public:
    static NString GetSystemPath(NSystemFolder folder);
    static NString GetCurrentDirectory();

    /** The path from the root, without a "/" at its end. */
    static NString GetFullPath(NString path);

    /** Joins two paths. Each "../" at the start of the relative path removes one folder from the base. */
    static NString CombinePath(NString base, NString relative);
    static NString MakeRelativePath(const NString& path, const NString& base);
    /** The path of a name in a folder. Throws when the name leads elsewhere, as "../a" does. */
    static NString GetPathInside(const NString& folder, const NString& name);

    /** The path that symbolic links lead to, whether it exists or not: saving must not replace the links. */
    static NString FollowLinks(const NString& path);

    static NString ExtractDirectory(const NString& path);
    static NString ExtractFileName(const NString& path);
    static NString GetExtension(const NString& path);
    /** The name of a file, without its folder and extension. */
    static NString RemoveExtension(const NString& path);

    /** False only when the system is sure: a file on a lost network drive is not missing. */
    static bool Exists(const NString& path);
    /**
     * The link on the way to a path that leads nowhere, as when its disk is not connected. Empty without one.
     */
    static NString FindBrokenLink(const NString& path);
    static bool DirectoryExists(const NString& path);
    /** Whether a folder is the user's home or one above it, by whatever path. */
    static bool HoldsHome(const NString& folder);

    /** The names in a folder, sorted. A recursive list is not sorted, and follows no links. */
    static NStringList GetFileList(const NString& path, const NFileListing& listing = {});

    /** Visits all that a folder holds, each folder after its files. Links count as files and lead nowhere. */
    using Visitor = std::function<void(const NString& path, bool isDirectory)>;
    static void ForEachFile(const NString& path, const Visitor& visit, bool skipsTop = false);

    /** Deletes a file or an empty folder. With ForEachFile, this deletes a folder and all that it holds. */
    static void Remove(const NString& path, bool isDirectory);
    static void Delete(const NString& path);
    static void RemoveDirectory(const NString& path);

    /** Creates a folder and those that lead to it. */
    static void CreatePath(const NString& path);

    /** The path itself, or the first of "path2", "path3" ... that is not taken. */
    static NString FindFreePath(const NString& path);
    /** Replaces the other file, if there is one. */
    static void Copy(const NString& from, const NString& to);
    /** Fails when the new name is taken. */
    static void Rename(const NString& from, const NString& to);

    /**
     * Starts a program, or opens a document with its default program. Returns the exit code when `waits` is
     * set, else 0.
     */
    static int Execute(const NString& file, const NStringList& arguments = {}, const NString& directory = {},
                       bool waits = false);

    /**
     * Opens an address or a local page in the browser. When that fails, the GUI thread calls `onFailure`,
     * unless the target is gone by then.
     */
    static void ExecuteWWW(const NString& address, NEventTarget& target, std::function<void()> onFailure);
    static void ExecuteMail(const NString& address, const NString& subject, NEventTarget& target,
                            std::function<void()> onFailure);
};

/** The system's message for errno. */
NString NGetSystemErrorText();

/** Throws a message, followed by the system's message for errno. */
[[noreturn]] void NThrowSystemError(const NString& message);
