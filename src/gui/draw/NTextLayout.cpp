#include "gui/draw/NTextLayout.h"

#include <cmath>
#include <limits>

static constexpr int unlimited = std::numeric_limits<int>::max();

static int RoundUp(double width) { return static_cast<int>(std::ceil(width)); }

NTextLayout::NTextLayout(std::span<const NTextElement> elements, int width, int alignment)
    : elements_(elements), alignment_(alignment) {
    const bool isSingleLine = alignment & NTextAlignment::SingleLine;
    for (int first = 0; first < static_cast<int>(elements.size());) {
        const Line line = MeasureLine(first, isSingleLine ? unlimited : width);
        if (line.next == first) return;  // no room for a single character
        lines_.push_back(line);
        size_ = {std::max(size_.width, line.width), size_.height + line.height};
        if (isSingleLine) return;
        first = line.next;
    }
}

NTextLayout::Line NTextLayout::MeasureLine(int first, int width) const {
    Line line = {.first = first, .next = first};
    Line untilBreak = line;
    Line untilSlash = line;
    double pen = 0;
    for (int i = first; i < static_cast<int>(elements_.size()); ++i) {
        const NTextElement& element = elements_[i];
        line.height = std::max(line.height, element.height);
        line.ascent = std::max(line.ascent, element.ascent);
        if (element.IsBreak()) {
            untilBreak = line;
            untilBreak.next = i + 1;
            untilBreak.endsParagraph = element.character == u'\n';
        }
        if (untilBreak.endsParagraph || pen + element.width > width) {
            if (untilBreak.next > first) return untilBreak;
            return untilSlash.next > first ? untilSlash : line;
        }
        pen += element.width;
        line.width = RoundUp(pen);
        line.next = i + 1;
        ++line.count;
        if (element.character == u'/') untilSlash = line;  // for paths that are longer than a line
    }
    line.endsParagraph = true;
    return line;
}

int NTextLayout::GetTop(const NRect& rectangle) const {
    const int room = std::max(rectangle.Height() - size_.height, 0);
    if (alignment_ & NTextAlignment::Middle) return rectangle.top + room / 2;
    if (alignment_ & NTextAlignment::Bottom) return rectangle.top + room;
    return rectangle.top;
}

NTextLayout::Pen NTextLayout::BeginLine(const Line& line, const NRect& rectangle) const {
    const double left = rectangle.left;
    const int room = rectangle.Width() - line.width;
    switch (alignment_ & NTextAlignment::Justified) {
        case NTextAlignment::Center:
            return {left + ((room + 1) >> 1)};
        case NTextAlignment::Right:
            return {left + room};
        case NTextAlignment::Justified:
            break;
        default:
            return {left};
    }
    if (line.endsParagraph || alignment_ & NTextAlignment::SingleLine) return {left};

    const int gaps = line.next - line.first - 1;
    const int afterEach = gaps > 0 ? room / gaps : 0;
    const auto drawn = elements_.subspan(line.first, line.count);
    return {left, afterEach, room - gaps * afterEach,
            static_cast<int>(std::ranges::count_if(drawn, &NTextElement::IsBlank))};
}

void NTextLayout::Pen::Pass(const NTextElement& element) {
    if (element.IsControl()) return;
    x += element.width + afterEach;
    if (!element.IsBlank() || blanks == 0) return;
    const int share = afterBlanks / blanks;
    x += share;
    afterBlanks -= share;
    --blanks;
}

int NTextLayout::GetWidestWord(std::span<const NTextElement> elements) {
    double widest = 0;
    double word = 0;
    for (const NTextElement& element : elements) {
        word = element.IsBreak() ? 0 : word + element.width;
        widest = std::max(widest, word);
    }
    return RoundUp(widest);
}

std::vector<NTextElement> NReadTextElements(const NFont& font, const NString& text) {
    std::vector<NTextElement> elements;
    elements.reserve(text.Length());
    for (int i = 0; i < text.Length(); ++i) {
        const char32_t character = NFont::ReadCharacter(text, i);
        elements.push_back({character, font.GetAdvance(character), font.GetLineHeight(), font.GetAscent()});
    }
    return elements;
}

NSize NMeasureText(const NFont& font, const NString& text) {
    return NTextLayout(NReadTextElements(font, text), unlimited, 0).GetSize();
}

int NTextMinimalWidth(const NFont& font, const NString& text, int alignment) {
    if (alignment & NTextAlignment::SingleLine) return NMeasureText(font, text).width;
    return NTextLayout::GetWidestWord(NReadTextElements(font, text));
}

int NTextWidthForHeight(const NFont& font, const NString& text, int height, int alignment) {
    const std::vector<NTextElement> elements = NReadTextElements(font, text);
    const auto measure = [&elements](int width) { return NTextLayout(elements, width, 0).GetSize(); };
    const int naturalWidth = measure(unlimited).width;
    if (alignment & NTextAlignment::SingleLine) return naturalWidth;
    return NFindWidthForHeight(height, NTextLayout::GetWidestWord(elements), naturalWidth, measure);
}
