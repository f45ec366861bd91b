#pragma once

#include "gui/draw/NColor.h"

// The raster mode of nearly everything that is drawn, several pixels at a time.

void NAlphablendFill(NColor* pixels, int count, NColor color, std::uint8_t weight);
void NAlphablendMask(NColor* pixels, int count, NColor color, const std::uint8_t* weights);
/** Unlike colours, images are mixed to the last bit: they lie on each other in many layers. */
void NAlphablendBlit(NColor* pixels, int count, const NColor* source, std::uint8_t alpha);

/** A place between two pixels of a row or column: the first one, and the share of the second out of 255. */
struct NSample {
    int first;
    int shareOfSecond;
};

// A scaled image is drawn row by row: first a row between two of its rows is made, then places in that.
// Colours are multiplied by their alpha meanwhile, so that those of transparent pixels never show at edges.

void NMixImageRows(NColor* mixed, int count, const NColor* upper, const NColor* lower, int shareOfLower,
                   std::uint8_t alpha);
void NAlphablendSamples(NColor* pixels, int count, const NColor* mixed, const NSample* samples);
