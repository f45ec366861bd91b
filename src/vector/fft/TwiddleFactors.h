#pragma once

#include "vector/AlignedFloats.h"
#include "vector/fft/NFFTPasses.h"

namespace simd {

/** What ComplexFFT multiplies by, in the order of use, for registers of so many lanes. */
NAlignedFloats MakeTwiddleFactors(const NFFTPasses& passes, int lanes);

/** What ConvertRealSpectrum multiplies by, for a transform of so many complex points. */
NAlignedFloats MakeRealSpectrumFactors(std::size_t points, NFFTDirection direction, int lanes);

}  // namespace simd
