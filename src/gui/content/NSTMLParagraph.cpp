#include "gui/content/NSTMLParagraph.h"

#include "core/NRound.h"
#include "gui/draw/NDrawer.h"

const NFont& NSTMLParagraph::GetFont(const NSTMLContext& context, const Run& run) const {
    return context.drawer.GetStdFont(run.style.font.value_or(context.font));
}

std::vector<NTextElement> NSTMLParagraph::ReadElements(const NSTMLContext& context) const {
    std::vector<NTextElement> elements;
    for (const Run& run : runs) {
        if (run.object) {
            constexpr char32_t anyLetter = u'x';
            const NSize size = run.object->GetNaturalSize(context);
            elements.push_back({anyLetter, static_cast<double>(size.width), size.height});
            continue;
        }
        const std::vector<NTextElement> text = NReadTextElements(GetFont(context, run), run.text);
        elements.insert(elements.end(), text.begin(), text.end());
    }
    return elements;
}

NSize NSTMLParagraph::Measure(const NSTMLContext& context, NSize room) const {
    const std::vector<NTextElement> elements = ReadElements(context);
    NSize size = NTextLayout(elements, room.width, GetLayoutFlags()).GetSize();
    if (size.height == 0) size.height = GetFont(context, runs.front()).GetLineHeight();
    return size;
}

int NSTMLParagraph::GetMinimalWidth(const NSTMLContext& context) const {
    if (!CanWrap()) return Measure(context, {unlimited, unlimited}).width;
    return NTextLayout::GetWidestWord(ReadElements(context));
}

/** How a run is drawn. */
struct NSTMLParagraph::Ink {
    int end;  // the number of characters and objects up to there
    const NSTMLObject* object;
    const NFont& font;
    NColor color;
    NColor box;  // under each character

    void Draw(NDrawer& drawer, char32_t character, NPointF pen, const NRect& cell, int ascent) const {
        if (box.alpha > 0) drawer.FillRectangle(cell, box);
        if (color.alpha == 0) return;
        drawer.Character(font, pen + NPoint{0, ascent - font.GetAscent()}, character, color);
    }
};

std::vector<NSTMLParagraph::Ink> NSTMLParagraph::GetInks(const NSTMLContext& context, bool isInverted) const {
    const NColor textColor = context.drawer.GetStdColor(NStdColor::Text);
    const NColor boxColor = isInverted ? textColor.Inverted() : textColor;
    std::vector<Ink> inks;
    int end = 0;
    for (const Run& run : runs) {
        const Style& style = run.style;
        NColor color = style.color ? context.drawer.GetStdColor(*style.color) : context.color;
        if (style.isInverted != isInverted) color = NInvertBrightness(color);
        end += run.object ? 1 : run.text.Length();
        inks.push_back({end, run.object.get(), GetFont(context, run), color.Faded(style.alpha),
                        style.isInverted ? boxColor : NColor()});
    }
    return inks;
}

static int ToPixel(double place) { return static_cast<int>(NRound(place)); }

void NSTMLParagraph::Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const {
    isInverted = frame.Paint(context, rectangle, isInverted);

    const int clipTop = context.drawer.GetClipRect().top;
    const std::vector<Ink> inks = GetInks(context, isInverted);
    auto ink = inks.begin();
    const std::vector<NTextElement> elements = ReadElements(context);
    const NTextLayout layout(elements, rectangle.Width(), GetLayoutFlags());
    layout.PlaceIn(rectangle, [&](int index, NPointF pen, const NTextLayout::Line& line) {
        while (index >= ink->end) ++ink;
        if (pen.y + line.height <= clipTop) return;
        const int top = ToPixel(pen.y);
        const NRect cell = {ToPixel(pen.x), top, ToPixel(pen.x + elements[index].width) - 1,
                            top + line.height - 1};
        if (ink->object)
            ink->object->Paint(context, cell, isInverted);
        else
            ink->Draw(context.drawer, elements[index].character, pen, cell, line.ascent);
    });
}
