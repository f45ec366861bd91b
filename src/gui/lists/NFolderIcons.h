#pragma once

#include "gui/content/NContentData.h"

/**
 * The pictures of what a folder holds. A folder has its own in ".directoryicon", a PNG file, which also
 * serves the folders inside it.
 *
 *     const NFolderIcons icons("/home/me/Music");
 *     row.content.Edit([&](NContentData& content) { icons.Show(content, "Drums", true); });
 */
class NFolderIcons {
public:
    /** An empty path holds the drives. */
    explicit NFolderIcons(NString folder);

    void Show(NContentData& content, const NString& name, bool isDirectory) const;

private:
    struct Picture;
    static std::shared_ptr<Picture> Load(const NString& folder);

    const NString folder_;
    std::shared_ptr<Picture> own_;  // the icon of the nearest folder that has one
};
