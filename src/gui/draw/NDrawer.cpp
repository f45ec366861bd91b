#include "gui/draw/NDrawer.h"

#include <algorithm>

#include "core/NRound.h"
#include "gui/draw/NFont.h"
#include "gui/draw/NTextLayout.h"
#include "gui/draw/raster/NRasterBlits.h"
#include "gui/draw/raster/NRasterLines.h"
#include "gui/draw/raster/NRasterPolygon.h"
#include "gui/draw/raster/NRasterShapes.h"

NDrawer::NDrawer(NBitmap& target) : target_(&target), size_(target.GetSize()), clip_(target.GetRect()) {}

NDrawer::NDrawer(NBitmap& target, const NDrawingStyle& style, const Look& look) : NDrawer(target) {
    style_ = &style;
    look_ = look;
}

const NBitmap& NDrawer::GetStdIcon(NStdIcon icon) const { return style_->GetIcon(icon); }

const NBitmap& NDrawer::GetStdBitmap(NStdBitmap bitmap) const { return style_->GetBitmap(bitmap); }

const NFont& NDrawer::GetStdFont(std::optional<NStdFont> font) const {
    return style_->GetFont(font.value_or(look_.font));
}

NColor NDrawer::GetStdColor(NStdColor color) const {
    return style_->GetColor(color, look_.control, look_.state);
}

int NDrawer::GetStyleMetric(NStdMetric metric) const { return style_->GetMetric(metric); }

std::uint8_t NDrawer::GetContentAlpha() const {
    const bool isEnabled = look_.state & NControlState::Enabled;
    return static_cast<std::uint8_t>(
        GetStyleMetric(isEnabled ? NStdMetric::AlphaEnabled : NStdMetric::AlphaDisabled));
}

int NDrawer::ScaleX(int length) const { return style_->ScaleX(length); }
int NDrawer::ScaleY(int length) const { return style_->ScaleY(length); }
int NDrawer::Scale(int length) const { return style_->Scale(length); }
NSize NDrawer::Scale(NSize size) const { return style_->Scale(size); }

NDrawer NDrawer::GetView(NPoint origin, NSize size) const {
    NDrawer view = *this;
    view.origin_ = ToTarget(origin);
    const NPoint way = view.origin_ - origin_;
    view.size_ = {size.width != 0 ? size.width : size_.width - way.x,
                  size.height != 0 ? size.height : size_.height - way.y};
    return view;
}

void NDrawer::SetClipRect(const NRect& clip) { clip_ = ToTarget(clip) & target_->GetRect(); }

/** Far points come near enough for a sum or difference of two to be a number still. */
NPoint NDrawer::ToTarget(NPoint point) const {
    const auto limit = [](std::int64_t value) {
        constexpr std::int64_t farthest = (1 << 30) - 1;
        return static_cast<int>(std::clamp(value, -farthest, farthest));
    };
    return {limit(std::int64_t{point.x} + origin_.x), limit(std::int64_t{point.y} + origin_.y)};
}

NRect NDrawer::ToTarget(const NRect& rectangle) const {
    const NPoint topLeft = ToTarget(NPoint{rectangle.left, rectangle.top});
    const NPoint bottomRight = ToTarget(NPoint{rectangle.right, rectangle.bottom});
    return {topLeft.x, topLeft.y, bottomRight.x, bottomRight.y};
}

NRect NDrawer::Limit(const NRect& rectangle) const { return ToTarget(rectangle).MovedBy(-origin_); }

/** Does nothing for modes that draw nothing. */
template <class Draw> void NDrawer::DrawIn(NColor color, NColorOp mode, Draw draw) {
    if (const NRasterOps* ops = NRasterOps::Find(mode)) draw(NRasterCanvas(*target_, clip_, color, *ops));
}

/**
 * Calls `draw` for each row of an image that shows: with the pixels there and their count, and with the place
 * of the first one in the image.
 */
template <class Draw>
static void ForEachRow(NBitmap& target, const NRect& clip, const NRect& destination, NPoint position,
                       NSize image, Draw draw) {
    constexpr int farthest = 1 << 28;
    position = {std::clamp(position.x, -farthest, farthest), std::clamp(position.y, -farthest, farthest)};
    const NPoint offset = destination.TopLeft() - position;
    const NRect visible = destination & clip & NRect::Of(offset, image);
    if (visible.IsEmpty()) return;
    for (int y = visible.top; y <= visible.bottom; ++y)
        draw(target.GetRow(y) + visible.left, visible.Width(), NPoint{visible.left, y} - offset);
}

void NDrawer::BitBlt(const NRect& destination, const NBitmap& bitmap, NPoint position, std::uint8_t alpha,
                     NColorOp mode) {
    const NRasterOps* ops = NRasterOps::Find(mode);
    if (!ops) return;
    ForEachRow(*target_, clip_, ToTarget(destination), position, bitmap.GetSize(),
               [&](NColor* pixels, int count, NPoint from) {
                   const NColor* source = bitmap.GetRow(from.y) + from.x;
                   if (mode == NColorOp::Copy)
                       std::copy_n(source, count, pixels);
                   else
                       ops->Blit(pixels, count, source, alpha);
               });
}

void NDrawer::StretchBlt(const NRect& destination, const NBitmap& bitmap, const NRect& part,
                         std::uint8_t alpha, NColorOp mode, NBitmapFill fill) {
    NBlitScaled(*target_, clip_, ToTarget(destination), bitmap, part, fill, alpha, mode);
}

/** The size that an image has in a room: its own, or less in the same proportions. */
static NSize ShrinkInto(NSize room, NSize image) {
    if (image.width <= room.width && image.height <= room.height) return image;
    const std::int64_t ifAsHigh = std::int64_t{room.height} * image.width;
    const std::int64_t ifAsWide = std::int64_t{room.width} * image.height;
    if (ifAsHigh < ifAsWide) return {static_cast<int>(ifAsHigh / image.height), room.height};
    return {room.width, static_cast<int>(ifAsWide / image.width)};
}

void NDrawer::AlignedBitBlt(const NRect& destination, const NBitmap& bitmap, const NRect& part, int fit,
                            std::uint8_t alpha, NColorOp mode) {
    const auto measure = [](const NRect& from) {  // between the middles of the outermost pixels
        return NSize{from.right - from.left, from.bottom - from.top};
    };
    const NRect whole = Limit(destination);
    const NSize room = measure(whole);
    const NSize image = measure(part & bitmap.GetRect());
    if (room.IsEmpty() || image.IsEmpty()) return;

    NSize size = ShrinkInto(room, image);
    if (fit & NBitmapFit::FillWidth) size.width = room.width;
    if (fit & NBitmapFit::FillHeight) size.height = room.height;
    const auto align = [fit](int spare, int atStart, int atEnd) {
        if (fit & atStart) return 0;
        return fit & atEnd ? spare : spare / 2;
    };
    const int left = whole.left + align(room.width - size.width, NBitmapFit::Left, NBitmapFit::Right);
    const int top = whole.top + align(room.height - size.height, NBitmapFit::Top, NBitmapFit::Bottom);
    const NRect place = {left, top, left + size.width, top + size.height};
    if (size == image)
        BitBlt(place, bitmap, part.TopLeft(), alpha, mode);
    else
        StretchBlt(place, bitmap, part, alpha, mode);
}

void NDrawer::AlphaMask(const NRect& destination, const NAlphaMask& mask, NPoint position, NColor color,
                        NColorOp mode) {
    const NRasterOps* ops = NRasterOps::Find(mode);
    if (!ops) return;
    ForEachRow(*target_, clip_, ToTarget(destination), position, mask.GetSize(),
               [&](NColor* pixels, int count, NPoint from) {
                   ops->Mask(pixels, count, color, mask.GetRow(from.y) + from.x);
               });
}

void NDrawer::Character(const NFont& font, NPointF pen, char32_t character, NColor color, NColorOp mode) {
    const double x = NRound(pen.x * 4) / 4;
    const double column = std::floor(x);
    const NGlyph& glyph = font.GetGlyph(character, static_cast<int>((x - column) * 4));
    const NPoint corner = {static_cast<int>(column) + glyph.left, static_cast<int>(pen.y) + glyph.top};
    AlphaMask(NRect::Of(corner, glyph.mask.GetSize()), glyph.mask, {}, color, mode);
    BitBlt(NRect::Of(corner, glyph.picture.GetSize()), glyph.picture, {}, color.alpha, mode);
}

void NDrawer::AlignedTextOut(const NFont& font, const NRect& rectangle, const NString& text, int alignment,
                             NColor color, NColorOp mode) {
    const std::vector<NTextElement> elements = NReadTextElements(font, text);
    const NRect place = Limit(rectangle);
    const NTextLayout layout(elements, place.Width(), alignment);
    const auto draw = [&](NPoint offset, NColor inkColor) {
        layout.PlaceIn(place.MovedBy(offset), [&](int index, NPointF pen, const NTextLayout::Line&) {
            Character(font, pen, elements[index].character, inkColor, mode);
        });
    };

    constexpr int smallestWithShadow = 11;
    const int shadow = (color.alpha + 1) * look_.textShadow >> 8;
    if (shadow > 0 && font.GetLineHeight() >= smallestWithShadow)
        draw({1, 1}, color.Inverted().WithAlpha(static_cast<std::uint8_t>(shadow)));
    if (color.alpha > 0) draw({0, 0}, color);
}

void NDrawer::LineTo(NPoint point, NColor color, NColorOp mode) {
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) {
        const NPoint end = ToTarget(point);
        if (end == pen_) return;
        NDrawLine(canvas, pen_, end, GetLineWidth());
        pen_ = end;
    });
}

void NDrawer::LineTwoColors(NPoint from, NPoint to, NColor first, NColor second) {
    DrawIn(first, NColorOp::Alphablend, [&](const NRasterCanvas& even) {
        DrawIn(second, NColorOp::Alphablend, [&](const NRasterCanvas& odd) {
            NDrawLineTwoColors(even, odd, ToTarget(from), ToTarget(to), GetLineWidth());
        });
    });
}

void NDrawer::LineToF(NPointF point, NColor color, NColorOp mode) {
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) {
        const NPointF end = point + origin_;
        if (end == penF_) return;
        NDrawLine(canvas, penF_, end, GetLineWidth());
        penF_ = end;
    });
}

void NDrawer::PolyLine(std::span<const NPoint> points, NColor color, NColorOp mode) {
    if (points.empty()) return;
    MoveTo(points.front());
    for (const NPoint point : points.subspan(1)) LineTo(point, color, mode);
}

void NDrawer::FillPolygon(std::span<const NPoint> corners, NColor color, NColorOp mode) {
    std::vector<NPoint> moved(corners.size());
    std::ranges::transform(corners, moved.begin(), [this](NPoint corner) { return ToTarget(corner); });
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) { NFillPolygon(canvas, moved); });
}

void NDrawer::Rectangle(const NRect& rectangle, NColor color, NColorOp mode) {
    constexpr int nearlyOpaque = 240;
    const bool isOpaque =
        mode == NColorOp::Copy || (mode == NColorOp::Alphablend && color.alpha >= nearlyOpaque);
    DrawIn(isOpaque ? color.WithAlpha(255) : color, isOpaque ? NColorOp::Copy : mode,
           [&](const NRasterCanvas& canvas) { NDrawRectangle(canvas, ToTarget(rectangle), GetLineWidth()); });
}

void NDrawer::FillRectangle(const NRect& rectangle, NColor color, NColorOp mode) {
    const bool isOpaque = mode == NColorOp::Alphablend && color.alpha == 255;
    DrawIn(color, isOpaque ? NColorOp::Copy : mode,
           [&](const NRasterCanvas& canvas) { canvas.Fill(ToTarget(rectangle)); });
}

void NDrawer::FillRectangleGradient(const NRect& rectangle, NColor first, NColor last,
                                    GradientDirection direction, NColorOp mode) {
    const bool isVertical = direction == GradientDirection::TopToBottom;
    const NRect whole = Limit(rectangle);
    const NRect visible = whole & GetClipRect();
    const std::int64_t steps = std::max(isVertical ? whole.bottom - whole.top : whole.right - whole.left, 1);
    const auto mixAt = [&](std::int64_t step) {
        return NColor::Mix(first, last, static_cast<int>(step * 255 / steps));
    };
    if (isVertical) {
        for (int y = visible.top; y <= visible.bottom; ++y)
            FillRectangle({visible.left, y, visible.right, y}, mixAt(y - whole.top), mode);
        return;
    }
    for (int x = visible.left; x <= visible.right; ++x)
        FillRectangle({x, visible.top, x, visible.bottom}, mixAt(x - whole.left), mode);
}

void NDrawer::FillRectangleShaded(const NRect& rectangle, NColor color, int difference, NColorOp mode) {
    const int highest = std::max({color.red, color.green, color.blue});
    const int shaded = (highest < 128 ? highest + difference : highest - difference) & 255;
    const auto shade = [&](int channel) {
        return static_cast<std::uint8_t>(highest > 0 ? channel * shaded / highest : shaded);
    };
    const NColor middleColor = {shade(color.blue), shade(color.green), shade(color.red), color.alpha};
    const int middle = rectangle.Center().y;
    FillRectangleGradient({rectangle.left, rectangle.top, rectangle.right, middle}, color, middleColor,
                          GradientDirection::TopToBottom, mode);
    FillRectangleGradient({rectangle.left, middle + 1, rectangle.right, rectangle.bottom}, middleColor, color,
                          GradientDirection::TopToBottom, mode);
}

void NDrawer::RoundRectangle(const NRect& rectangle, int radius, NColor color, NColorOp mode) {
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) {
        NDrawRoundRectangle(canvas, ToTarget(rectangle), radius, GetLineWidth());
    });
}

void NDrawer::FillRoundRectangle(const NRect& rectangle, int radius, NColor color, NColorOp mode) {
    DrawIn(color, mode,
           [&](const NRasterCanvas& canvas) { NFillRoundRectangle(canvas, ToTarget(rectangle), radius); });
}

void NDrawer::Circle(NPoint center, int radius, NColor color, NColorOp mode) {
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) {
        NDrawCircle(canvas, ToTarget(center), radius, GetLineWidth());
    });
}

void NDrawer::FillCircle(NPoint center, int radius, NColor color, NColorOp mode) {
    DrawIn(color, mode, [&](const NRasterCanvas& canvas) { NFillCircle(canvas, ToTarget(center), radius); });
}

NColor NDrawer::GetPixel(NPoint point) const {
    const NPoint pixel = ToTarget(point);
    return clip_.Contains(pixel) ? target_->GetRow(pixel.y)[pixel.x] : NColor::FromRGB(0, 0, 0);
}

void NDrawer::SetPixel(NPoint point, NColor color) {
    const NPoint pixel = ToTarget(point);
    if (clip_.Contains(pixel)) target_->GetRow(pixel.y)[pixel.x] = color;
}
