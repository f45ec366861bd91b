#include "gui/lists/NFolderIcons.h"

#include "gui/draw/NEmbeddedMask.h"
#include "gui/draw/NPNGCodec.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"

/** Stays with the contents that show it. Empty when the file is damaged. */
struct NFolderIcons::Picture : NObject {
    NBitmap bitmap;
};

static NBitmap LoadIcon(const NString& path) {
    constexpr int side = 16;
    constexpr int mostSide = 1024;
    NStdFileStream file(path);
    NBitmap icon = NPNGCodec::Read(file, mostSide);
    const int larger = std::max(icon.GetWidth(), icon.GetHeight());
    if (larger > side)
        icon.Resize(
            {std::max(icon.GetWidth() * side / larger, 1), std::max(icon.GetHeight() * side / larger, 1)});
    return icon;
}

std::shared_ptr<NFolderIcons::Picture> NFolderIcons::Load(const NString& folder) {
    const NString path = NFile::CombinePath(folder, ".directoryicon");
    if (!NFile::Exists(path)) return nullptr;
    auto picture = std::make_shared<Picture>();
    NGuard([&] { picture->bitmap = LoadIcon(path); });
    return picture;
}

NFolderIcons::NFolderIcons(NString folder) : folder_(std::move(folder)) {
    for (NString above = folder_; !above.IsEmpty() && !own_; above = NFile::ExtractDirectory(above))
        own_ = Load(above);
}

static bool IsAudioFile(const NString& name) {
    static constexpr NString extensions[] = {"aif", "aiff", "flac", "mp3", "ogg", "wav"};
    const NString extension = NFile::GetExtension(name);
    return std::ranges::any_of(extensions,
                               [&](const NString& known) { return extension.EqualsNoCase(known); });
}

void NFolderIcons::Show(NContentData& content, const NString& name, bool isDirectory) const {
    content.maskColor = NStdColor::Text;
    if (!isDirectory) {
        content.image = IsAudioFile(name) ? NEmbeddedMask::AudioFile : NEmbeddedMask::File;
        return;
    }
    const std::shared_ptr<Picture> ofItself = Load(NFile::CombinePath(folder_, name));
    const std::shared_ptr<Picture>& nearest = ofItself ? ofItself : own_;
    if (nearest && !nearest->bitmap.IsEmpty()) {
        content.image = &nearest->bitmap;
        content.attachment = nearest;
    } else if (folder_.IsEmpty()) {
        content.image = NEmbeddedMask::Drive;
    } else {
        content.image = NStdIcon::Directory;
    }
}
