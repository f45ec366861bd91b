#include <cmath>
#include <limits>

#include "gui/controls/NEdit.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/lists/NScrollBar.h"

const NFont& NEdit::GetFont() const { return GetStyle().GetFont(GetStdFont()); }

/** An edit with one line shows the line feeds that it was given as blanks. */
NString NEdit::GetDisplayText() const {
    if (isMultiline_) return text_;
    NStringBuilder shown;
    for (const char16_t character : text_) shown.Add(mask ? mask : std::max(character, u' '));
    return shown.Take();
}

void NEdit::UpdateVisibleRectangle() {
    NControl::UpdateVisibleRectangle();
    RebuildLines();
    if (!isMultiline_) ScrollToCaret();
}

void NEdit::ShowScrollBars() {
    verticalBar_.SetVisible(isMultiline_);
    horizontalBar_.SetVisible(isMultiline_ && !wrapsLines_);
    RebuildLines();
    Invalidate();
}

void NEdit::RebuildLines() {
    const NSize room = GetClientRectangle().Size();
    const std::vector<NTextElement> elements = NReadTextElements(GetFont(), GetDisplayText());
    int width = std::numeric_limits<int>::max();
    if (isMultiline_ && wrapsLines_) {
        width = room.width - GetStyle().Scale(1);  // the caret needs room, too
        for (const NTextElement& element : elements)
            width = std::max(width, static_cast<int>(std::ceil(element.width)));
    }
    lines_ = NTextLayout(elements, width, 0).GetLines();
    const bool endsWithEmptyLine = elements.empty() || elements.back().character == u'\n';
    if (endsWithEmptyLine) lines_.push_back({.first = text_.Length()});

    const int widest = std::ranges::max(lines_, {}, &Line::width).width;
    horizontalBar_.SetRange(0, widest, horizontalBar_.GetPosition(), room.width);
    verticalBar_.SetRange(0, CountLines() - 1, verticalBar_.GetPosition(),
                          room.height / GetFont().GetLineHeight());
}

static void Reveal(NScrollBar& bar, int place) {
    const int page = std::max(bar.GetPageSize(), 1);
    bar.SetPosition(std::clamp(bar.GetPosition(), place - page + 1, place));
}

void NEdit::ScrollToCaret() {
    Reveal(verticalBar_, GetCaretLine());
    Reveal(horizontalBar_, GetOffsetInLine(GetCaretLine(), caret_));
}

/** Where a word is cut, the caret is in front of the second part. */
int NEdit::GetCaretLine() const {
    return static_cast<int>(std::ranges::upper_bound(lines_, caret_, {}, &Line::first) - lines_.begin()) - 1;
}

/** The last place of the caret in a line. */
int NEdit::GetLineEnd(int index) const {
    return index == CountLines() - 1 ? text_.Length() : lines_[index].next - 1;
}

int NEdit::GetOffsetInLine(int index, int place) const {
    const int first = lines_[index].first;
    return GetFont().GetTextWidth(GetDisplayText().Mid(first, place - first));
}

int NEdit::GetPlaceInLine(int index, int offset) const {
    const int first = lines_[index].first;
    const NString line = GetDisplayText().Mid(first, GetLineEnd(index) - first);
    return first + GetFont().FitLine(line, offset);
}

/** The point counts from the corner of the edit, and may lie outside it. */
int NEdit::GetPlaceAt(NPoint point) const {
    if (isCentered) return caret_;
    const int row = (point.y - GetClientRectangle().top) / GetFont().GetLineHeight();
    const int index = std::clamp(verticalBar_.GetPosition() + row, 0, CountLines() - 1);
    return GetPlaceInLine(index, point.x - GetLineRectangle(index).left);
}

/** From where the line begins to the edge of the edit. A single line has all its height. */
NRect NEdit::GetLineRectangle(int index) const {
    NRect line = GetClientRectangle();
    if (isCentered) line.left += std::max(line.Width() - lines_[index].width, 0) / 2;
    line.left -= horizontalBar_.GetPosition();
    if (!isMultiline_) return line;
    const int height = GetFont().GetLineHeight();
    line.top += (index - verticalBar_.GetPosition()) * height;
    line.bottom = line.top + height - 1;
    return line;
}

/** At the edge while it stands behind blanks that have no room. */
NRect NEdit::GetCaretRectangle() const {
    const int index = GetCaretLine();
    NRect caret = GetLineRectangle(index);
    const int width = GetStyle().Scale(1);
    caret.left = std::min(caret.left + GetOffsetInLine(index, caret_), caret.right - width + 1);
    caret.right = caret.left + width - 1;
    return caret;
}

NSize NEdit::GetContentSize() { return {0, rowCount * GetFont().GetLineHeight()}; }

/** Selection and caret stand out on every ground. */
static void Invert(NDrawer& drawer, const NRect& rectangle) {
    drawer.FillRectangle(rectangle, NColor::FromRGB(0, 0, 0), NColorOp::Invert);
}

void NEdit::PaintContent(NDrawer& drawer) {
    if (text_.IsEmpty() && !IsFocused()) return PaintHint(drawer);
    const NRect area = GetClientRectangle();
    const NRect clip = drawer.GetClipRect();
    drawer.SetClipRect(clip & area);
    for (int index = verticalBar_.GetPosition(); index < CountLines(); ++index) {
        if (GetLineRectangle(index).top > area.bottom) break;
        PaintLine(drawer, index);
    }
    if (isCaretShown_) Invert(drawer, GetCaretRectangle());
    drawer.SetClipRect(clip);
}

void NEdit::PaintHint(NDrawer& drawer) const {
    const int alignment = NTextAlignment::Middle | NTextAlignment::SingleLine;
    drawer.AlignedTextOut(drawer.GetStdFont(NStdFont::Italic), GetClientRectangle(), hint,
                          isCentered ? alignment | NTextAlignment::Center : alignment,
                          drawer.GetStdColor(NStdColor::Text));
}

void NEdit::PaintLine(NDrawer& drawer, int index) const {
    const Line& line = lines_[index];
    const NRect place = GetLineRectangle(index);
    drawer.AlignedTextOut(drawer.GetStdFont(), place, GetDisplayText().Mid(line.first, line.count),
                          NTextAlignment::Middle | NTextAlignment::SingleLine,
                          drawer.GetStdColor(NStdColor::Text));

    const Selection selection = GetSelection();
    const int first = std::max(selection.first, line.first);
    const int end = std::min(selection.GetEnd(), line.first + line.count);
    if (first >= end) return;
    NRect selected = place;
    selected.left = place.left + GetOffsetInLine(index, first);
    selected.right = place.left + GetOffsetInLine(index, end) - 1;
    Invert(drawer, selected);
}
