#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "core/NString.h"
#include "gui/content/NSTMLFrame.h"
#include "gui/content/NSTMLObject.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NTextLayout.h"

/** Text in one or several styles, and objects that flow with it. */
class NSTMLParagraph : public NSTMLItem {
public:
    struct Style {
        std::optional<NStdFont> font = {};
        std::optional<NStdColor> color = {};
        std::uint8_t alpha = 255;
        bool isInverted = false;  // against the rest of the paragraph
    };
    /** A piece of text in one style, or an object. */
    struct Run {
        Style style = {};
        NString text = {};
        std::unique_ptr<NSTMLObject> object = {};

        bool IsEmpty() const { return text.IsEmpty() && !object; }
    };

    /** A character that takes no room, but makes its line as high as the others. */
    static constexpr char16_t strut = 1;

    NSTMLFrame frame;
    int alignment = 0;  // NTextAlignment::Center, Right or Justified
    bool isSingleLine = false;
    std::vector<Run> runs;  // one at least

    bool IsEmpty() const { return runs.size() == 1 && runs.front().IsEmpty(); }

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;
    bool CanWrap() const override { return !isSingleLine; }

private:
    struct Ink;

    int GetLayoutFlags() const { return alignment | (isSingleLine ? NTextAlignment::SingleLine : 0); }
    std::vector<NTextElement> ReadElements(const NSTMLContext& context) const;
    std::vector<Ink> GetInks(const NSTMLContext& context, bool isInverted) const;
    const NFont& GetFont(const NSTMLContext& context, const Run& run) const;
};
