#pragma once

#include "gui/lists/NTreeItem.h"

/**
 * A folder in a directory tree. It reads what is inside only when that is asked for, and again after it was
 * closed. One that cannot be read shows nothing inside.
 */
class NDirectoryTreeDynamic : public NTreeItem {
public:
    /** What is shown beside the names of folders. */
    struct Options {
        bool hasFiles = false;
        bool hasIcons = true;
    };

    /** The root. An empty path stands for all drives. */
    NDirectoryTreeDynamic(NString path, Options options);

    const NString& GetPath() const { return path_; }

    const Children& GetChildren() override;
    /** Without reading all of it. */
    bool HasChildren() override;

protected:
    void SetOpen(bool isOpen) override;

private:
    friend class NDirectoryTreeControl;  // shows what it changes
    /** It is read again when somebody asks what is inside. */
    void Forget();

    NDirectoryTreeDynamic(NString path, NString name, Options options, bool isFile);

    void ReadChildren(bool areFiles);
    void TakeFont();

    const NString path_;
    const Options options_;
    const bool isFile_ = false;
    bool isRead_ = false;
    std::optional<bool> hasDirectories_;
};
