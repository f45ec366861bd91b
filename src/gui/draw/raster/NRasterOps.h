#pragma once

#include "gui/draw/NColor.h"
#include "gui/draw/NColorOp.h"

/** What a raster mode does to a run of pixels. It is chosen once for each thing that is drawn. */
struct NRasterOps {
    /** Draws the colour, of which the pixels get `weight` out of 255. */
    void (*Fill)(NColor* pixels, int count, NColor color, std::uint8_t weight);
    /** Draws the colour with a weight for each pixel, and leaves those without any as they are. */
    void (*Mask)(NColor* pixels, int count, NColor color, const std::uint8_t* weights);
    /** Draws a run of another image, its alpha scaled by one out of 255. */
    void (*Blit)(NColor* pixels, int count, const NColor* source, std::uint8_t alpha);

    /** Null where the mode draws nothing. */
    static const NRasterOps* Find(NColorOp mode);
};
