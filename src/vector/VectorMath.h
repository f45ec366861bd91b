#pragma once

#include "vector/VectorStatus.h"

// Mathematical functions of arrays that may begin at any byte. Results lie within 0.51 units in the last
// place of the exact ones, logarithms of doubles within 1. They are the same on every processor and in every
// float mode of the host. A destination may be the source. A number without a result becomes an infinity or
// NaN; the status tells why the last one has none.

VectorStatus NVectorSqrtFloat(float* destination, const float* source, int count);
VectorStatus NVectorLnFloat(float* destination, const float* source, int count);
VectorStatus NVectorLnDouble(double* destination, const double* source, int count);
VectorStatus NVectorLog10Float(float* destination, const float* source, int count);
VectorStatus NVectorExpFloat(float* destination, const float* exponents, int count);
VectorStatus NVectorPowFloat(float* destination, const float* bases, const float* exponents, int count);
VectorStatus NVectorPowConstantFloat(float* destination, const float* bases, int count, float exponent);
VectorStatus NVectorSinCosFloat(float* sines, float* cosines, const float* angles, int count);

// Faster approximations: natural logarithms are off by up to 0.00006 of their value, the others by up to
// 0.000014.

VectorStatus NVectorLnFloatFast(float* destination, const float* source, int count);
VectorStatus NVectorLog10FloatFast(float* destination, const float* source, int count);
VectorStatus NVectorSinCosFloatFast(float* sines, float* cosines, const float* angles, int count);

// Of these the exact function is also the fastest.

inline constexpr auto& NVectorSqrtFloatFast = NVectorSqrtFloat;
inline constexpr auto& NVectorLnDoubleFast = NVectorLnDouble;
inline constexpr auto& NVectorPowFloatFast = NVectorPowFloat;
inline constexpr auto& NVectorPowConstantFloatFast = NVectorPowConstantFloat;
