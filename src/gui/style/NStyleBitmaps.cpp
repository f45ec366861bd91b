#include "gui/style/NStyleBitmaps.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/style/NBaseStyle.h"

/** For colours and names, where an empty text stands for what the whole part has. */
template <class Variable>
static void LoadUnlessEmpty(const NXMLItem& item, const NString& attribute, Variable& variable) {
    if (!item.GetAttribute(attribute).IsEmpty()) NLoadAttribute(item, attribute, variable);
}

void NStyleImageLayout::Load(const NXMLItem& item, const NBaseStyle& style) {
    style.LoadWidth(item, "minw", minimalSize.width);
    style.LoadHeight(item, "minh", minimalSize.height);
    style.LoadLength(item, "hcorner", growth.border.width);
    style.LoadLength(item, "vcorner", growth.border.height);
    LoadUnlessEmpty(item, "vfill", growth.verticalEdges);
    LoadUnlessEmpty(item, "hfill", growth.horizontalEdges);
    LoadUnlessEmpty(item, "fill", growth.center);
    for (std::size_t i = 0; i < tints.size(); ++i)
        NLoadAttribute(item, "changecolortomain" + NString::FromUnsigned(i), tints[i]);
    NLoadAttribute(item, "colorizewithsaturation", takesSaturation);
}

void NStyleImageLayout::Tint(NBitmap& bitmap, const NBaseStyle& style) const {
    for (std::size_t i = 0; i < tints.size(); ++i) {
        if (tints[i] == 0) continue;
        const NBaseStyle::Tint& tint = style.GetTint(i);
        const NColor color = tint.color.Faded(tints[i]);
        const bool isGrey = color.ToHSV().saturation == 0;  // it has no hue of its own
        if (takesSaturation || isGrey) {
            bitmap.Colorize(color);
        } else {
            bitmap.ColorizeHue(color);
            if (tint.saturation != 1) bitmap.AdjustSaturation(tint.saturation, 0);
        }
    }
}

void NStyleImageLayout::Tint(NColor& color, const NBaseStyle& style) const {
    NBitmap pixel({1, 1});
    pixel.GetPixels()[0] = color;
    Tint(pixel, style);
    color = pixel.GetPixels()[0];
}

void NStyleAppearance::Load(const NXMLItem& item, const NBaseStyle& style) {
    LoadSize(item, style);
    NLoadAttribute(item, "minimalsizebycorners", hasSizeOfCorners);
    style.LoadLength(item, "cornersize", cornerSize);
    LoadUnlessEmpty(item, "op", mode);
    NLoadAttribute(item, "alpha", imageAlpha);
    LoadUnlessEmpty(item, "color", fill);
    LoadUnlessEmpty(item, "rectanglecolor", outline);
    style.LoadWidth(item, "rectangleborderx", inset.width);
    style.LoadHeight(item, "rectanglebordery", inset.height);
    gradient = 16;  // nothing hands it down
    NLoadAttribute(item, "Gradient", gradient);
}

/** What an inset leaves is scaled by itself, so that a hairline is as thick as all other lines. */
void NStyleAppearance::LoadSize(const NXMLItem& item, const NBaseStyle& style) {
    style.LoadWidth(item, "width", size.width);
    style.LoadHeight(item, "height", size.height);
    const int border = NBaseStyle::ReadLength(item, "rectanglebordery").value_or(0);
    const int rest = NBaseStyle::ReadLength(item, "height").value_or(0) - 2 * border;
    if (rest > 0) size.height = style.ScaleY(rest) + 2 * style.ScaleY(border);
}

void NStyleImage::Load(const NXMLItem& item, const NBaseStyle& style) {
    layout.Load(item, style);
    const NSize corners = layout.growth.border;
    layout.minimalSize = layout.minimalSize | (corners + corners + NSize{1, 1});

    bitmap = style.LoadPicture(item.GetRequiredAttribute("id"));
    float contrast = 1;
    float brightness = 0;
    NLoadAttribute(item, "changecontrast", contrast);
    NLoadAttribute(item, "changebrightness", brightness);
    if (contrast != 1 || brightness != 0)
        bitmap.AdjustContrastBrightness(static_cast<int>(contrast * 255), static_cast<int>(brightness * 255));

    float saturation = 0;
    float saturationFactor = 1;
    NLoadAttribute(item, "changesaturation", saturation);
    NLoadAttribute(item, "multiplysaturation", saturationFactor);
    if (saturation != 0 || saturationFactor != 1)
        bitmap.AdjustSaturation(saturationFactor, static_cast<int>(saturation));

    layout.Tint(bitmap, style);
    room = style.GetRoomForPicture(bitmap.GetSize());
}

void NStyleImageList::Load(const NXMLItem& item, const NBaseStyle& style) {
    look.Load(item, style);
    layout.Load(item, style);
    for (const NXMLItem& image : item.SubItems("image"))
        images.Add({.layout = layout, .bitmap = {}, .room = {}}).Load(image, style);
    layout.Tint(look.fill, style);
    layout.Tint(look.outline, style);
    isPresent = true;
}

NSize NStyleImageList::GetSize() const { return images.IsEmpty() ? look.size : images[0].bitmap.GetSize(); }

NSize NStyleImageList::GetNaturalSize() const {
    if (images.IsEmpty()) return look.size;
    if (!look.hasSizeOfCorners) return images[images.Count() - 1].room;
    NSize size;
    for (const NStyleImage& image : images) size = size | image.layout.minimalSize;
    return size;
}

static void Fill(NDrawer& drawer, const NRect& rectangle, NColor color, const NStyleAppearance& look) {
    if (color.alpha == 0) return;
    if (look.cornerSize > 0) return drawer.FillRoundRectangle(rectangle, look.cornerSize, color, look.mode);
    if (look.gradient == 0) return drawer.FillRectangle(rectangle, color, look.mode);
    drawer.FillRectangleShaded(rectangle, color, look.gradient, look.mode);
}

static void Outline(NDrawer& drawer, const NRect& rectangle, NColor color, const NStyleAppearance& look) {
    if (color.alpha == 0) return;
    if (look.cornerSize > 0) return drawer.RoundRectangle(rectangle, look.cornerSize, color, look.mode);
    drawer.Rectangle(rectangle, color, look.mode);
}

const NStyleImage* NStyleImageList::FindImage(NSize room) const {
    for (const NStyleImage& image : images) {
        const NSize least = image.layout.minimalSize;
        if (least.width <= room.width && least.height <= room.height) return &image;
    }
    return nullptr;
}

void NStyleImageList::Paint(NDrawer& drawer, const NRect& rectangle, std::uint8_t alpha,
                            bool isCentered) const {
    if (const NStyleImage* image = FindImage(rectangle.Size())) {
        const NBitmap& bitmap = image->bitmap;
        const auto opacity = static_cast<std::uint8_t>((look.imageAlpha + 1) * alpha >> 8);
        if (isCentered) {
            drawer.AlignedBitBlt(rectangle, bitmap, bitmap.GetRect(), 0, opacity, look.mode);
        } else {
            NDrawBitmapLayout(drawer, rectangle, bitmap, bitmap.GetRect(), image->layout.growth, opacity,
                              look.mode);
        }
    }
    NStyleAppearance frame = look;
    if (isCentered) {
        frame.gradient = 0;
        frame.inset = {};
    }
    const NRect inside = rectangle.ShrunkBy(frame.inset.width, frame.inset.height);
    Fill(drawer, inside, look.fill.Faded(alpha), frame);
    Outline(drawer, inside, look.outline.Faded(alpha), frame);
}

/** A state as definitions name it. A control shows the first one that it is in and that has pictures. */
struct StateName {
    NString name;
    int flags;
};
static constexpr int disabled = 1 << 8;
static constexpr StateName stateNames[] = {
    {"disabled", disabled},
    {"clickedhl", NControlState::Pressed | NControlState::Hovered},
    {"clicked", NControlState::Pressed},
    {"focusedhl", NControlState::Focused | NControlState::Hovered},
    {"focused", NControlState::Focused},
    {"hl", NControlState::Hovered},
    {"normal", 0},
};

void NStyleBitmaps::Load(const NXMLItem& item, const NBaseStyle& style) {
    item.GetRequiredSubItem("normal");
    NStyleImageList defaults;
    defaults.look.Load(item, style);
    defaults.layout.Load(item, style);

    for (std::size_t i = 0; i < states_.size(); ++i) {
        const NString& name = stateNames[i].name;
        states_[i] = {.list = defaults};
        if (const NXMLItem* state = item.FindSubItem(name)) states_[i].list.Load(*state, style);
        NLoadAttribute(item, name + "alpha", states_[i].alpha);
    }
    border = {};
    style.LoadWidth(item, "borderx", border.width);
    style.LoadHeight(item, "bordery", border.height);
    contentOffset = {};
    style.LoadWidth(item, "contentoffsetx", contentOffset.x);
    style.LoadHeight(item, "contentoffsety", contentOffset.y);
}

NStyleBitmaps::Shown NStyleBitmaps::Choose(int controlState) const {
    const bool isEnabled = controlState & NControlState::Enabled;
    // A disabled switch still shows whether it is on.
    const int state = isEnabled ? controlState : disabled | (controlState & NControlState::Pressed);
    std::optional<std::uint8_t> alpha;
    for (std::size_t i = 0; i < states_.size(); ++i) {
        if (stateNames[i].flags & ~state) continue;
        if (!alpha) alpha = states_[i].alpha;  // that of its state counts, whatever is shown
        if (states_[i].list.isPresent) return {states_[i].list, *alpha};
    }
    return {GetNormal(), 0};
}

void NStyleBitmaps::Paint(NDrawer& drawer, const NRect& rectangle) const {
    const auto& [list, alpha] = Choose(drawer.GetState());
    list.Paint(drawer, rectangle, alpha, false);
}

void NStyleBitmaps::PaintCentered(NDrawer& drawer, const NRect& rectangle) const {
    const auto& [list, alpha] = Choose(drawer.GetState());
    list.Paint(drawer, rectangle, alpha, true);
}

void NStyleBitmaps::PaintAtNaturalHeight(NDrawer& drawer, const NRect& rectangle) const {
    NDrawer inside = drawer;
    inside.SetClipRect(drawer.GetClipRect() & rectangle);
    const auto& [list, alpha] = Choose(drawer.GetState());
    const NSize size = {rectangle.Width(), list.GetSize().height};
    list.Paint(inside, NRect::Of(rectangle.TopLeft(), size), alpha, false);
}
