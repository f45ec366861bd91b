#pragma once

#include "gui/draw/NColor.h"
#include "gui/draw/NPixelGrid.h"

/** An image in colour. */
class NBitmap : public NPixelGrid<NColor> {
public:
    using NPixelGrid::NPixelGrid;

    /** Scales the image. */
    void Resize(NSize size);
    void FlipVertical();

    /** Softens the image, all but its outermost pixels. The strength goes up to 1. */
    void BlurPlus(float strength);

    /** Gives every pixel the hue of the colour, as far as its alpha covers. */
    void ColorizeHue(NColor color);
    /** Gives every pixel hue and saturation of the colour, as far as its alpha covers. */
    void Colorize(NColor color);
    /** Both are out of 255. Contrast spreads the channels around their middle, or brings them closer. */
    void AdjustContrastBrightness(int contrast, int brightness);
    /** Multiplies the saturation of every pixel and adds to it, out of 255. */
    void AdjustSaturation(float factor, int offset);
};
