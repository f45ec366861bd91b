#include "gui/content/NContentData.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/content/NSTML.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NTextLayout.h"

static std::uint8_t Faded(int alpha, int opacity) {
    return static_cast<std::uint8_t>((alpha + 1) * opacity >> 8);
}

/** Text and image of a content, beside or below each other, in the look of a drawer. */
class NTextAndImage {
public:
    NTextAndImage(const NContentData& content, NDrawer& drawer);

    /** A text without characters is as high as a line. */
    NSize GetNaturalSize() const {
        const NSize line = {0, font_.GetLineHeight()};
        return content_.HasText() ? Join(NMeasureText(font_, text_) | line) : imageSize_;
    }
    int GetMinimalWidth() const;
    int GetWidthForHeight(int height) const;
    NSize GetSizeForWidth(int width) const;
    void Paint(const NRect& rectangle) const;

private:
    NSize Join(NSize textSize) const;
    const NBitmap* FindBitmap() const;
    const NContentCustomItem* FindItem() const;
    NSize GetImageSize() const;
    void PaintImage(const NRect& rectangle) const;

    const NContentData& content_;
    NDrawer& drawer_;
    const NFont& font_;
    const NString text_;
    const NAlphaMask* const mask_;  // the image is one of these three, or none
    const NBitmap* const bitmap_;
    const NContentCustomItem* const item_;
    const NSize imageSize_;
    const NAxis axis_;  // along which they follow each other
    const int gap_;
};

static const NAlphaMask* FindMask(const NContentData& content, const NDrawer& drawer) {
    if (const auto* mask = std::get_if<const NAlphaMask*>(&content.image)) return *mask;
    const auto* embedded = std::get_if<NEmbeddedMask>(&content.image);
    return embedded ? &NGetEmbeddedMask(*embedded, drawer.Scale(100)) : nullptr;
}

static int GetGap(const NContentData& content, const NDrawer& drawer, NAxis axis) {
    if (!content.HasImage()) return 0;
    return std::max(
        drawer.Scale(content.spacing),
        drawer.GetStyleMetric(axis == NAxis::X ? NStdMetric::ContentSpaceX : NStdMetric::ContentSpaceY));
}

NTextAndImage::NTextAndImage(const NContentData& content, NDrawer& drawer)
    : content_(content),
      drawer_(drawer),
      font_(drawer.GetStdFont(content.font)),
      text_(content.GetText()),
      mask_(FindMask(content, drawer)),
      bitmap_(FindBitmap()),
      item_(FindItem()),
      imageSize_(GetImageSize()),
      axis_(content.imagePosition <= NContentData::ImagePosition::Left ? NAxis::X : NAxis::Y),
      gap_(GetGap(content, drawer, axis_)) {}

const NBitmap* NTextAndImage::FindBitmap() const {
    using Image = NContentData::Source<const NBitmap*>;
    if (const auto* bitmap = std::get_if<const NBitmap*>(&content_.image)) return *bitmap;
    if (const auto* icon = std::get_if<NStdIcon>(&content_.image)) return &drawer_.GetStdIcon(*icon);
    if (const auto* bitmap = std::get_if<NStdBitmap>(&content_.image)) return &drawer_.GetStdBitmap(*bitmap);
    if (const auto* source = std::get_if<Image>(&content_.image)) return (*source)(content_);
    return nullptr;
}

const NContentCustomItem* NTextAndImage::FindItem() const {
    const auto* item = std::get_if<std::shared_ptr<const NContentCustomItem>>(&content_.image);
    return item ? item->get() : nullptr;
}

NSize NTextAndImage::GetImageSize() const {
    if (const auto* embedded = std::get_if<NEmbeddedMask>(&content_.image)) {
        const auto [width, height] = NGetEmbeddedMask(*embedded).GetSize();
        return {drawer_.Scale(width), drawer_.Scale(height)};  // what is drawn larger is painted smaller
    }
    if (mask_) return mask_->GetSize();
    if (bitmap_) return bitmap_->GetSize();
    return item_ ? item_->GetNaturalSize(content_, drawer_) : NSize();
}

NSize NTextAndImage::Join(NSize textSize) const {
    NSize size = textSize | imageSize_;
    Along(size, axis_) = Along(textSize, axis_) + Along(imageSize_, axis_) + gap_;
    return size;
}

int NTextAndImage::GetMinimalWidth() const {
    if (text_.IsEmpty()) return imageSize_.width;
    return Join({NTextMinimalWidth(font_, text_, content_.textAlignment), 0}).width;
}

int NTextAndImage::GetWidthForHeight(int height) const {
    if (text_.IsEmpty()) return imageSize_.width;
    if (axis_ == NAxis::Y) height -= imageSize_.height + gap_;
    return Join({NTextWidthForHeight(font_, text_, height, content_.textAlignment), 0}).width;
}

NSize NTextAndImage::GetSizeForWidth(int width) const {
    if (text_.IsEmpty()) return imageSize_;
    if (axis_ == NAxis::X) width -= imageSize_.width + gap_;
    const std::vector<NTextElement> elements = NReadTextElements(font_, text_);
    return Join(NTextLayout(elements, width, content_.textAlignment).GetSize());
}

void NTextAndImage::Paint(const NRect& rectangle) const {
    NRect textPart = rectangle;
    NRect imagePart = rectangle;
    if (content_.HasText() && content_.HasImage()) {
        const int extent = Along(imageSize_, axis_);
        const bool isImageFirst = content_.imagePosition == NContentData::ImagePosition::Left ||
                                  content_.imagePosition == NContentData::ImagePosition::Above;
        if (isImageFirst) {
            End(imagePart, axis_) = Start(rectangle, axis_) + extent - 1;
            Start(textPart, axis_) += extent + gap_;
        } else {
            Start(imagePart, axis_) = End(rectangle, axis_) - extent + 1;
            End(textPart, axis_) -= extent + gap_;
        }
    }

    const NColor color = content_.ownTextColor.value_or(drawer_.GetStdColor(content_.textColor));
    drawer_.AlignedTextOut(font_, textPart, text_, content_.textAlignment, color.Faded(content_.textOpacity));
    PaintImage(imagePart);
}

void NTextAndImage::PaintImage(const NRect& rectangle) const {
    const std::uint8_t alpha = Faded(drawer_.GetContentAlpha(), content_.imageOpacity);
    const auto paint = [&](const NBitmap& bitmap, std::uint8_t bitmapAlpha) {
        drawer_.AlignedBitBlt(rectangle, bitmap, bitmap.GetRect(), content_.imageFit, bitmapAlpha);
    };
    if (item_) item_->Paint(content_, drawer_, rectangle);
    if (bitmap_) paint(*bitmap_, alpha);
    if (!mask_) return;
    const NColor color = drawer_.GetStdColor(content_.maskColor);
    paint(mask_->ToBitmap(color.Faded(alpha)), 255);
}

NString NContentData::GetText() const {
    if (const auto* source = std::get_if<Source<NString>>(&text)) return (*source)(*this);
    return HasText() ? std::get<NString>(text) : NString();
}

void NContentData::LoadFromXML(const NXMLItem& item) {
    if (const NString* markup = item.FindAttribute("stml")) {
        const bool isSingleLine = textAlignment & NTextAlignment::SingleLine;
        Clear();
        customItem = NSTML::Read(*markup, {.isSingleLine = isSingleLine});
    } else {
        if (NString value; NLoadAttribute(item, "text", value)) text = value;
        if (NStdBitmap value{}; NLoadAttribute(item, "bitmap", value)) image = value;
        if (NStdIcon value{}; NLoadAttribute(item, "icon", value)) image = value;
    }
    if (NStdFont value{}; NLoadAttribute(item, "font", value)) font = value;
    NLoadAttribute(item, "alignment", alignment);
    NLoadAttribute(item, "spacebetweentextandbitmap", spacing);

    NSize border = borders.value_or(NSize());
    const bool hasX = NLoadAttribute(item, "borderx", border.width);
    const bool hasY = NLoadAttribute(item, "bordery", border.height);
    if (hasX || hasY) borders = border;
}

NSize NContentData::GetBorders(const NDrawer& drawer) const {
    if (borders) return drawer.Scale(*borders);
    return {drawer.GetStyleMetric(NStdMetric::ContentBorderX),
            drawer.GetStyleMetric(NStdMetric::ContentBorderY)};
}

NSize NContentData::CalcSizeWithBorders(NDrawer& drawer) const {
    const NSize border = GetBorders(drawer);
    const NSize size = customItem ? customItem->GetNaturalSize(*this, drawer)
                                  : NTextAndImage(*this, drawer).GetNaturalSize();
    return {size.width > 0 ? size.width + 2 * border.width : 0, size.height + 2 * border.height};
}

int NContentData::CalcMinimalWidth(NDrawer& drawer) const {
    const int width = customItem ? customItem->GetMinimalWidth(*this, drawer)
                                 : NTextAndImage(*this, drawer).GetMinimalWidth();
    return width + 2 * GetBorders(drawer).width;
}

int NContentData::CalcNaturalHeight(NDrawer& drawer) const { return CalcSizeWithBorders(drawer).height; }

int NContentData::CalcWidthAtHeight(NDrawer& drawer, int height) const {
    const NSize border = GetBorders(drawer);
    height -= 2 * border.height;
    const int width = customItem ? customItem->GetWidthForHeight(*this, drawer, height)
                                 : NTextAndImage(*this, drawer).GetWidthForHeight(height);
    return width + 2 * border.width;
}

NSize NContentData::CalcSizeAtWidth(NDrawer& drawer, int width) const {
    const NSize border = GetBorders(drawer);
    width -= 2 * border.width;
    const NSize size = customItem ? customItem->GetSizeForWidth(*this, drawer, width)
                                  : NTextAndImage(*this, drawer).GetSizeForWidth(width);
    return size + border + border;
}

bool NContentData::CanWrap() const {
    if (customItem) return customItem->CanWrap();
    return HasText() && !(textAlignment & NTextAlignment::SingleLine);
}

void NContentData::Draw(NDrawer& drawer, const NRect& rectangle) const {
    const NSize border = GetBorders(drawer);
    const NRect inside = Align(drawer, rectangle).ShrunkBy(border.width, border.height);
    const NRect clip = drawer.GetClipRect();
    drawer.SetClipRect(clip & rectangle);
    if (customItem) {
        customItem->Paint(*this, drawer, inside);
    } else {
        NTextAndImage(*this, drawer).Paint(inside);
    }
    drawer.SetClipRect(clip);
}

/** The part of the rectangle that the content needs, or all of it for one that begins at the top left. */
NRect NContentData::Align(NDrawer& drawer, NRect rectangle) const {
    if (alignment == NAlignment::TopLeft) return rectangle;
    const int height = CalcSizeAtWidth(drawer, rectangle.Width()).height;
    const NSize size = {CalcWidthAtHeight(drawer, height), height};
    for (const NAxis axis : NAxes) {
        const int free = std::max(Along(rectangle, axis) - Along(size, axis), 0);
        const NAlignedTo to = Along(alignment, axis);
        if (to == NAlignedTo::Middle) {
            Start(rectangle, axis) += free / 2;
            End(rectangle, axis) -= free - free / 2;
        }
        if (to == NAlignedTo::End) Start(rectangle, axis) += free;
    }
    return rectangle;
}
