#pragma once

#include "vector/AlignedFloats.h"
#include "vector/NFFTPasses.h"

/** What the passes multiply by, in the order of use, for registers of so many lanes. */
NAlignedFloats FFTFactors(const NFFTPasses& passes, int lanes);

/** The same for SplitSpectrum. */
NAlignedFloats SplitFactors(std::size_t points, NFFTDirection direction, int lanes);
