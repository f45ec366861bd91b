#include "gui/content/NSTMLImage.h"

#include "gui/content/NSTML.h"
#include "gui/draw/NDrawer.h"

/** The first four characters of a name as a number. */
static int PackName(const NString& name) {
    std::uint32_t number = 0;
    for (int i = 0; i < std::min(name.Length(), 4); ++i) number |= (name[i] & 0xFFu) << 8 * i;
    return static_cast<int>(number);
}

NSTMLImage::NSTMLImage(const NSTMLAttributes& attributes) : NSTMLObject(attributes) {
    if (const NString* id = attributes.Find("id")) number_ = PackName(*id);
    if (const NString* number = attributes.Find("number")) number_ = static_cast<int>(number->ToInteger());
    if (const NString* icon = attributes.Find("icon")) source_ = NEnumFromString<NStdIcon>(*icon);
    if (const NString* bitmap = attributes.Find("bitmap")) source_ = NEnumFromString<NStdBitmap>(*bitmap);
}

const NBitmap* NSTMLImage::FindBitmap(const NSTMLContext& context) const {
    const Source source = number_ ? context.document.GetImage(*number_) : source_;
    if (const auto* bitmap = std::get_if<const NBitmap*>(&source)) return *bitmap;
    if (const auto* icon = std::get_if<NStdIcon>(&source)) return &context.drawer.GetStdIcon(*icon);
    if (const auto* bitmap = std::get_if<NStdBitmap>(&source)) return &context.drawer.GetStdBitmap(*bitmap);
    return nullptr;
}

NSize NSTMLImage::GetNaturalSize(const NSTMLContext& context) const {
    const NBitmap* bitmap = FindBitmap(context);
    return bitmap ? bitmap->GetSize() : NSize();
}

void NSTMLImage::Draw(const NSTMLContext& context, const NRect& rectangle, bool) const {
    const NBitmap* bitmap = FindBitmap(context);
    if (!bitmap) return;
    context.drawer.StretchBlt(rectangle, *bitmap, bitmap->GetRect(), context.drawer.GetContentAlpha());
}
