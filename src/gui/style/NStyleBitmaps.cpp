#include "gui/style/NStyleBitmaps.h"

#include "gui/core/NLoadAttribute.h"
#include "gui/style/NBaseStyle.h"

void NStyleImageLayout::Load(const NXMLItem& item, const NBaseStyle& style) {
    style.LoadLength(item, "minw", minimalSize.width);
    style.LoadLength(item, "minh", minimalSize.height);
    style.LoadLength(item, "hcorner", growth.border.width);
    style.LoadLength(item, "vcorner", growth.border.height);
    NLoadAttribute(item, "vfill", growth.verticalEdges);
    NLoadAttribute(item, "hfill", growth.horizontalEdges);
    NLoadAttribute(item, "fill", growth.center);
    for (std::size_t i = 0; i < tints.size(); ++i)
        NLoadAttribute(item, "changecolortomain" + NString::FromUnsigned(i), tints[i]);
    NLoadAttribute(item, "colorizewithsaturation", takesSaturation);
}

void NStyleImageLayout::Tint(NBitmap& bitmap, const NBaseStyle& style) const {
    for (std::size_t i = 0; i < tints.size(); ++i) {
        if (tints[i] == 0) continue;
        const NColor color = style.mainColors[i].Faded(tints[i]);
        const bool isGrey = color.ToHSV().saturation == 0;  // it has no hue of its own
        if (takesSaturation || isGrey) {
            bitmap.Colorize(color);
        } else {
            bitmap.ColorizeHue(color);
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
    style.LoadLength(item, "width", size.width);
    style.LoadLength(item, "height", size.height);
    NLoadAttribute(item, "minimalsizebycorners", hasSizeOfCorners);
    style.LoadLength(item, "cornersize", cornerSize);
    NLoadAttribute(item, "op", mode);
    NLoadAttribute(item, "alpha", imageAlpha);
    NLoadAttribute(item, "color", fill);
    NLoadAttribute(item, "rectanglecolor", outline);
    style.LoadLength(item, "rectangleborderx", inset.width);
    style.LoadLength(item, "rectanglebordery", inset.height);
    gradient = 16;  // nothing hands it down
    NLoadAttribute(item, "Gradient", gradient);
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
}

void NStyleImageList::Load(const NXMLItem& item, const NBaseStyle& style) {
    appearance.Load(item, style);
    layout.Load(item, style);
    for (const NXMLItem& image : item.SubItems("image"))
        images.Add({.layout = layout, .bitmap = {}}).Load(image, style);
    layout.Tint(appearance.fill, style);
    layout.Tint(appearance.outline, style);
    isPresent = true;
}

NSize NStyleImageList::GetSize() const {
    return images.IsEmpty() ? appearance.size : images[0].bitmap.GetSize();
}

NSize NStyleImageList::GetNaturalSize() const {
    if (images.IsEmpty()) return appearance.size;
    if (!appearance.hasSizeOfCorners) return images[images.Count() - 1].bitmap.GetSize();
    NSize size;
    for (const NStyleImage& image : images) size = size | image.layout.minimalSize;
    return size;
}

/** Flat, or in two gradients that meet in the middle. */
static void FillRectangle(NDrawer& drawer, const NRect& rectangle, NColor color,
                          const NStyleAppearance& appearance) {
    const int step = appearance.gradient & 255;
    if (appearance.gradient == 0) return drawer.FillRectangle(rectangle, color, appearance.mode);

    const int brightest = std::max({color.red, color.green, color.blue});
    const int target = (brightest < 128 ? brightest + step : brightest - step) & 255;
    const auto scale = [&](int channel) {
        return static_cast<std::uint8_t>(brightest == 0 ? target : channel * target / brightest);
    };
    const NColor middle(scale(color.blue), scale(color.green), scale(color.red), color.alpha);
    const auto [left, top, right, bottom] = rectangle;
    const int center = (top + bottom) / 2;
    constexpr auto down = NDrawer::GradientDirection::TopToBottom;
    drawer.FillRectangleGradient({left, top, right, center}, color, middle, down, appearance.mode);
    drawer.FillRectangleGradient({left, center + 1, right, bottom}, middle, color, down, appearance.mode);
}

void NStyleImageList::Paint(NDrawer& drawer, const NRect& rectangle, std::uint8_t alpha,
                            bool isCentered) const {
    const auto fits = [room = rectangle.Size()](const NStyleImage& image) {
        const NSize least = image.layout.minimalSize;
        return least.width <= room.width && least.height <= room.height;
    };
    const NColorOp mode = appearance.mode;
    const auto image = std::ranges::find_if(images, fits);
    if (image != images.end()) {
        const NBitmap& bitmap = image->bitmap;
        const auto opacity = static_cast<std::uint8_t>((appearance.imageAlpha + 1) * alpha >> 8);
        if (isCentered) {
            drawer.AlignedBitBlt(rectangle, bitmap, bitmap.GetRect(), 0, opacity, mode);
        } else {
            NDrawBitmapLayout(drawer, rectangle, bitmap, bitmap.GetRect(), image->layout.growth, opacity,
                              mode);
        }
    }

    const NRect inside = rectangle.ShrunkBy(appearance.inset.width, appearance.inset.height);
    const NColor fill = appearance.fill.Faded(alpha);
    const NColor outline = appearance.outline.Faded(alpha);
    const int radius = appearance.cornerSize;
    if (appearance.fill.alpha != 0) {
        if (radius < 1) {
            FillRectangle(drawer, inside, fill, appearance);
        } else {
            drawer.FillRoundRectangle(inside, radius, fill, mode);
        }
    }
    if (appearance.outline.alpha == 0) return;
    if (radius < 1) {
        drawer.Rectangle(inside, outline, mode);
    } else {
        drawer.RoundRectangle(inside, radius, outline, mode);
    }
}

/** The first that is there is shown, of those whose flags the control has. */
struct StateName {
    const char* name;
    int flags;
};
static constexpr int disabled = 1 << 8;  // has no other flags beside it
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
    defaults.appearance.Load(item, style);
    defaults.layout.Load(item, style);

    for (std::size_t i = 0; i < states_.size(); ++i) {
        const NString name = NString::Borrow(stateNames[i].name);
        states_[i] = {.list = defaults};
        if (const NXMLItem* state = item.FindSubItem(name)) states_[i].list.Load(*state, style);
        NLoadAttribute(item, name + "alpha", states_[i].alpha);
    }
    border = {};
    style.LoadLength(item, "borderx", border.width);
    style.LoadLength(item, "bordery", border.height);
    contentOffset = {};
    style.LoadLength(item, "contentoffsetx", contentOffset.x);
    style.LoadLength(item, "contentoffsety", contentOffset.y);
}

void NStyleBitmaps::Paint(NDrawer& drawer, const NRect& rectangle, bool isCentered) const {
    const int state = drawer.GetState() & NControlState::Enabled ? drawer.GetState() : disabled;
    std::optional<std::uint8_t> alpha;
    for (std::size_t i = 0; i < states_.size(); ++i) {
        if (stateNames[i].flags & ~state) continue;
        if (!alpha) alpha = states_[i].alpha;  // that of its state counts, whatever is shown
        if (states_[i].list.isPresent) return states_[i].list.Paint(drawer, rectangle, *alpha, isCentered);
    }
}

void NStyleBitmaps::Paint(NDrawer& drawer, const NRect& rectangle) const { Paint(drawer, rectangle, false); }

void NStyleBitmaps::PaintCentered(NDrawer& drawer, const NRect& rectangle) const {
    Paint(drawer, rectangle, true);
}

void NStyleBitmaps::PaintAtNaturalHeight(NDrawer& drawer, const NRect& rectangle) const {
    NDrawer inside = drawer;
    inside.SetClipRect(drawer.GetClipRect() & rectangle);
    Paint(inside, NRect::Of(rectangle.TopLeft(), {rectangle.Width(), GetNormal().GetSize().height}));
}
