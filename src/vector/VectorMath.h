#pragma once

#include "vector/VectorStatus.h"

// Mathematics on arrays that may begin at any byte. Results lie within 0.51 units in the last place of the
// exact ones, logarithms of doubles within 1. They depend neither on their neighbours nor on the processor or
// the float modes of the host. A destination may be the source. A number without a result becomes an infinity
// or NaN; the status names the last one.

VectorStatus NVectorSqrtFloat(const float* source, float* destination, int count);
VectorStatus NVectorLnFloat(const float* source, float* destination, int count);
VectorStatus NVectorLnDouble(const double* source, double* destination, int count);
VectorStatus NVectorLog10Float(const float* source, float* destination, int count);
VectorStatus NVectorPowFloat(const float* bases, const float* exponents, float* destination, int count);
VectorStatus NVectorPowConstantFloat(const float* bases, float exponent, float* destination, int count);
VectorStatus NVectorSinCosFloat(const float* angles, float* sines, float* cosines, int count);

// The same in less time, with errors up to 0.00006 of a natural logarithm and 0.000014 in the others.

VectorStatus NVectorLnFloatFast(const float* source, float* destination, int count);
VectorStatus NVectorLog10FloatFast(const float* source, float* destination, int count);
VectorStatus NVectorSinCosFloatFast(const float* angles, float* sines, float* cosines, int count);

// These know no quicker way.

inline constexpr auto& NVectorSqrtFloatFast = NVectorSqrtFloat;
inline constexpr auto& NVectorLnDoubleFast = NVectorLnDouble;
inline constexpr auto& NVectorPowFloatFast = NVectorPowFloat;
inline constexpr auto& NVectorPowConstantFloatFast = NVectorPowConstantFloat;
