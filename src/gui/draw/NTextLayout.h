#pragma once

#include <numeric>
#include <span>
#include <vector>

#include "core/NRect.h"
#include "gui/draw/NFont.h"
#include "gui/draw/NTextAlignment.h"

/** A character as a layout sees it. Objects among characters count as letters without an ascent. */
struct NTextElement {
    char32_t character = 0;
    double width = 0;
    int height = 0;
    int ascent = 0;

    bool IsBlank() const { return character == u' ' || character == u'\t'; }
    /** Whether a line may end here. */
    bool IsBreak() const { return character <= u' '; }
    /** Whether it neither shows nor takes room. */
    bool IsControl() const { return IsBreak() && !IsBlank(); }
};

/** Breaks a text into lines and places it in a rectangle, as NTextAlignment says. */
class NTextLayout {
public:
    struct Line {
        int first = 0;
        int count = 0;  // without the blank or line feed at which it ends
        int next = 0;   // where the next line begins
        int width = 0;  // rounded up
        int height = 0;
        int ascent = 0;
        bool endsParagraph = false;
    };

    /** The layout refers to the elements, which must outlive it. */
    NTextLayout(std::span<const NTextElement> elements, int width, int alignment);

    const std::vector<Line>& GetLines() const { return lines_; }
    /** As wide as the widest line, and as high as all together. */
    NSize GetSize() const { return size_; }

    /** Calls `place` with each element's index, with its left and the top of its line, and with the line. */
    template <class Place> void PlaceIn(const NRect& rectangle, Place place) const {
        int top = GetTop(rectangle);
        for (const Line& line : lines_) {
            if (top > rectangle.bottom && line.first > 0) return;
            Pen pen = BeginLine(line, rectangle);
            for (int i = line.first; i < line.first + line.count; ++i) {
                if (!elements_[i].IsControl()) place(i, NPointF{pen.x, static_cast<double>(top)}, line);
                pen.Pass(elements_[i]);
            }
            top += line.height;
        }
    }

    /** The widest run of elements at which no line may end. */
    static int GetWidestWord(std::span<const NTextElement> elements);

private:
    /** Goes along a line. A justified one shares its room: some after each element, more after blanks. */
    struct Pen {
        double x = 0;
        int afterEach = 0;
        int afterBlanks = 0;
        int blanks = 0;

        void Pass(const NTextElement& element);
    };

    Line MeasureLine(int first, int width) const;
    int GetTop(const NRect& rectangle) const;
    Pen BeginLine(const Line& line, const NRect& rectangle) const;

    std::span<const NTextElement> elements_;
    int alignment_;
    std::vector<Line> lines_;
    NSize size_;
};

std::vector<NTextElement> NReadTextElements(const NFont& font, const NString& text);

/** The size of a text whose lines end only where it says so. */
NSize NMeasureText(const NFont& font, const NString& text);
/** The narrowest that a text can be without breaking words. */
int NTextMinimalWidth(const NFont& font, const NString& text, int alignment);
/** The narrowest width in which something has room in a height. `measure` tells what it uses of a width. */
template <class Measure>
int NFindWidthForHeight(int height, int minimalWidth, int naturalWidth, Measure measure) {
    int tooNarrow = minimalWidth;
    int enough = naturalWidth;
    while (enough - tooNarrow > 1) {
        const int middle = std::midpoint(tooNarrow, enough);
        const NSize size = measure(middle);
        if (size.height <= height)
            enough = std::min(middle, size.width);
        else
            tooNarrow = middle;
    }
    return enough;
}
/** The narrowest that a text can be to have room in a height. */
int NTextWidthForHeight(const NFont& font, const NString& text, int height, int alignment);
