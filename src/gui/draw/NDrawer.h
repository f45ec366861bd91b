#pragma once

#include <optional>
#include <span>

#include "core/NString.h"
#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NBitmap.h"
#include "gui/draw/NBitmapFill.h"
#include "gui/draw/NBitmapFit.h"
#include "gui/draw/NColorOp.h"
#include "gui/draw/NDrawingStyle.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NStdMetric.h"
#include "gui/draw/NTextAlignment.h"

class NFont;

/**
 * Draws into a bitmap, in the look of a style:
 *
 *     NDrawer drawer(bitmap, style);
 *     drawer.FillRectangle({0, 0, 99, 19}, drawer.GetStdColor(NStdColor::Shape));
 *     drawer.AlignedTextOut(drawer.GetStdFont(), {4, 0, 95, 19}, "Threshold", NTextAlignment::Middle,
 *                           drawer.GetStdColor(NStdColor::Text));
 *
 * Nothing changes outside the clip rectangle, which is the whole bitmap at first. Edges of shapes are smooth.
 */
class NDrawer {
public:
    /** Without a style, nobody may ask for its colours, fonts and images. */
    explicit NDrawer(NBitmap& target);
    /** How the control looks that it draws for. */
    struct Look {
        const NControl* control = nullptr;  // the style may draw according to it
        int state = NControlState::Enabled;
        NStdFont font = NStdFont::Normal;
        std::uint8_t textShadow = 0;  // how strong it is
    };
    NDrawer(NBitmap& target, const NDrawingStyle& style, const Look& look);
    NDrawer(NBitmap& target, const NDrawingStyle& style) : NDrawer(target, style, Look()) {}

    /** Draws into the same picture, with coordinates from an origin on. Without a size, up to its end. */
    NDrawer GetView(NPoint origin, NSize size = {}) const;

    int GetWidth() const { return size_.width; }
    int GetHeight() const { return size_.height; }
    NRect GetClipRect() const { return clip_.MovedBy(-origin_); }
    void SetClipRect(const NRect& clip);

    // What the style has for the control.
    const NBitmap& GetStdIcon(NStdIcon icon) const;
    const NBitmap& GetStdBitmap(NStdBitmap bitmap) const;
    /** Without a number, the font of the control. */
    const NFont& GetStdFont(std::optional<NStdFont> font = {}) const;
    NColor GetStdColor(NStdColor color) const;
    int GetStyleMetric(NStdMetric metric) const;
    /** How much of its contents a control shows: less while it is disabled. */
    std::uint8_t GetContentAlpha() const;
    // From design units to pixels, as NDrawingStyle tells.
    int ScaleX(int length) const;
    int ScaleY(int length) const;
    int Scale(int length) const;
    NSize Scale(NSize size) const;
    /** The control's state flags, which its colours depend on. */
    int GetState() const { return look_.state; }
    void SetState(int state) { look_.state = state; }

    /** Draws the bitmap from `position` on in its own size. */
    void BitBlt(const NRect& destination, const NBitmap& bitmap, NPoint position = {},
                std::uint8_t alpha = 255, NColorOp mode = NColorOp::Alphablend);
    /** Fills the rectangle with a part of the bitmap, scaled or repeated. */
    void StretchBlt(const NRect& destination, const NBitmap& bitmap, const NRect& part,
                    std::uint8_t alpha = 255, NColorOp mode = NColorOp::Alphablend,
                    NBitmapFill fill = NBitmapFill::Stretch);
    /** Places a part of the bitmap as NBitmapFit says, made smaller where it has no room. */
    void AlignedBitBlt(const NRect& destination, const NBitmap& bitmap, const NRect& part, int fit,
                       std::uint8_t alpha = 255, NColorOp mode = NColorOp::Alphablend);
    /** Paints the colour through the mask from `position` on. */
    void AlphaMask(const NRect& destination, const NAlphaMask& mask, NPoint position, NColor color,
                   NColorOp mode = NColorOp::Alphablend);

    /** Draws a character from its pen on, which stands at the top of the line. */
    void Character(const NFont& font, NPointF pen, char32_t character, NColor color,
                   NColorOp mode = NColorOp::Alphablend);
    /** Breaks lines between words, unless NTextAlignment says that there is a single one. */
    void AlignedTextOut(const NFont& font, const NRect& rectangle, const NString& text, int alignment,
                        NColor color, NColorOp mode = NColorOp::Alphablend);

    // Lines and outlines are one design unit wide. Each line begins where the last one has ended.
    void MoveTo(NPoint point) { pen_ = ToTarget(point); }
    void LineTo(NPoint point, NColor color, NColorOp mode = NColorOp::Alphablend);
    void MoveToF(NPointF point) { penF_ = point + origin_; }
    void LineToF(NPointF point, NColor color, NColorOp mode = NColorOp::Alphablend);
    /** A dotted line, whose colours take turns. */
    void LineTwoColors(NPoint from, NPoint to, NColor first, NColor second);
    void PolyLine(std::span<const NPoint> points, NColor color, NColorOp mode = NColorOp::Alphablend);
    void FillPolygon(std::span<const NPoint> corners, NColor color, NColorOp mode = NColorOp::Alphablend);

    void Rectangle(const NRect& rectangle, NColor color, NColorOp mode = NColorOp::Alphablend);
    void FillRectangle(const NRect& rectangle, NColor color, NColorOp mode = NColorOp::Alphablend);
    enum class GradientDirection { LeftToRight = 1, TopToBottom };
    void FillRectangleGradient(const NRect& rectangle, NColor first, NColor last, GradientDirection direction,
                               NColorOp mode = NColorOp::Alphablend);
    /** Dark colours are so much lighter in the middle row, light ones darker. */
    void FillRectangleShaded(const NRect& rectangle, NColor color, int difference,
                             NColorOp mode = NColorOp::Alphablend);
    void RoundRectangle(const NRect& rectangle, int radius, NColor color,
                        NColorOp mode = NColorOp::Alphablend);
    void FillRoundRectangle(const NRect& rectangle, int radius, NColor color,
                            NColorOp mode = NColorOp::Alphablend);
    void Circle(NPoint center, int radius, NColor color, NColorOp mode = NColorOp::Alphablend);
    void FillCircle(NPoint center, int radius, NColor color, NColorOp mode = NColorOp::Alphablend);

    /** Opaque black outside the clip rectangle. */
    NColor GetPixel(NPoint point) const;
    void SetPixel(NPoint point, NColor color);

private:
    int GetLineWidth() const { return style_ ? Scale(1) : 1; }
    template <class Draw> void DrawIn(NColor color, NColorOp mode, Draw draw);
    NPoint ToTarget(NPoint point) const;
    NRect ToTarget(const NRect& rectangle) const;
    /** The rectangle without what is too far away to be measured. */
    NRect Limit(const NRect& rectangle) const;

    NBitmap* target_;
    NPoint origin_;
    NSize size_;
    NRect clip_;  // in the bitmap
    NPoint pen_;
    NPointF penF_;

    const NDrawingStyle* style_ = nullptr;
    Look look_;
};
