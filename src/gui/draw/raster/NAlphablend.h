#pragma once

#include "gui/draw/NColor.h"

// What NRasterOps does in the mode Alphablend, in which nearly everything is drawn: several pixels at a time.

void NAlphablendFill(NColor* pixels, int count, NColor color, std::uint8_t weight);
void NAlphablendMask(NColor* pixels, int count, NColor color, const std::uint8_t* weights);
/** Images lose nothing, however many of them lie on each other. */
void NAlphablendBlit(NColor* pixels, int count, const NColor* source, std::uint8_t alpha);

// Scaled images are drawn row by row: NMixRows makes what lies between two rows of the image, and
// NAlphablendScaledRow draws what lies between the pixels of that. Colours are multiplied by their alpha
// meanwhile, or those of transparent pixels would show at edges. Shares are out of 256.

void NMixRows(NColor* mixed, int count, const NColor* upper, const NColor* lower, int shareOfLower,
              std::uint8_t alpha);
/** Each pixel shows a place in the row, and a share of the one behind it. */
void NAlphablendScaledRow(NColor* pixels, int count, const NColor* mixed, const int* places,
                          const int* sharesOfNext);
