#pragma once

#include "vector/VectorStatus.h"

// Mathematics on arrays that may begin at any byte. Results lie within 0.51 units in the last place of the
// exact ones, logarithms of doubles within 1. They depend neither on their neighbours nor on the processor or
// the float modes of the host. A destination may be the source. A number without a result becomes an infinity
// or NaN; the status names the last one.

VectorStatus NVectorSqrtFloat(float* destination, const float* source, int count);
VectorStatus NVectorLnFloat(float* destination, const float* source, int count);
VectorStatus NVectorLnDouble(double* destination, const double* source, int count);
VectorStatus NVectorLog10Float(float* destination, const float* source, int count);
VectorStatus NVectorPowFloat(float* destination, const float* bases, const float* exponents, int count);
VectorStatus NVectorPowConstantFloat(float* destination, const float* bases, int count, float exponent);
VectorStatus NVectorSinCosFloat(float* sines, float* cosines, const float* angles, int count);

// The same in less time, with errors up to 0.00006 of a natural logarithm and 0.000014 in the others.

VectorStatus NVectorLnFloatFast(float* destination, const float* source, int count);
VectorStatus NVectorLog10FloatFast(float* destination, const float* source, int count);
VectorStatus NVectorSinCosFloatFast(float* sines, float* cosines, const float* angles, int count);

// These know no quicker way.

inline constexpr auto& NVectorSqrtFloatFast = NVectorSqrtFloat;
inline constexpr auto& NVectorLnDoubleFast = NVectorLnDouble;
inline constexpr auto& NVectorPowFloatFast = NVectorPowFloat;
inline constexpr auto& NVectorPowConstantFloatFast = NVectorPowConstantFloat;
