#pragma once

#include "core/NRect.h"
#include "gui/draw/NColor.h"
#include "gui/draw/NControlState.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NStdMetric.h"

class NBitmap;
class NControl;
class NFont;

/**
 * What a drawer takes from the style. All of it belongs to the style and stays at its address.
 *
 * Lengths in code and in definitions are design units, which are pixels at 100 %. They turn into pixels in
 * one place each. Layouts, contents and the drawer's lines do that with what they are given:
 * `minimalClientSize`, `placement.border`, `NLayout::space`, `NContentData::borders` ... Who measures or
 * paints scales what it adds:
 *
 *     NSize GetContentSize() override { return GetStyle().Scale({64, 32}); }
 *     const int radius = drawer.Scale(4);
 *
 * What the style answers is in pixels: metrics, fonts, icons.
 */
class NDrawingStyle {
public:
    virtual const NBitmap& GetIcon(NStdIcon icon) const = 0;
    virtual const NBitmap& GetBitmap(NStdBitmap bitmap) const = 0;
    virtual const NFont& GetFont(NStdFont font) const = 0;
    virtual int GetMetric(NStdMetric metric) const = 0;
    /** Without a control as it is defined, else for one in this NControlState. */
    virtual NColor GetColor(NStdColor color, const NControl* control = nullptr,
                            int state = NControlState::Enabled) const = 0;

    // From design units to pixels. What isn't 0 stays at least one pixel.
    virtual int ScaleX(int length) const { return length; }
    virtual int ScaleY(int length) const { return length; }
    NSize Scale(NSize size) const { return {ScaleX(size.width), ScaleY(size.height)}; }
    /** For widths that have room for a text: letters grow with the height. */
    int ScaleForText(int width) const { return std::max(ScaleX(width), ScaleY(width)); }
    /** For lengths without a direction: of lines, corners and boxes. */
    int Scale(int length) const {
        const auto [least, most] = std::minmax({ScaleX(length), ScaleY(length)});
        return length < 0 ? most : least;
    }

protected:
    ~NDrawingStyle() = default;
};
