#pragma once

#include "vector/VectorStatus.h"

// Arrays may begin at any byte. A NaN is neither the largest nor the smallest element unless it is the first:
// then it is both.

VectorStatus NVectorMaxFloat(const float* source, int count, float* maximum);
VectorStatus NVectorMaxDouble(const double* source, int count, double* maximum);
VectorStatus NVectorMinFloat(const float* source, int count, float* minimum);
VectorStatus NVectorMinMaxFloat(const float* source, int count, float* minimum, float* maximum);

/** Also tells where the value stands first, unless the index is null. */
VectorStatus NVectorMaxIndexFloat(const float* source, int count, float* maximum, int* index);
VectorStatus NVectorMinIndexFloat(const float* source, int count, float* minimum, int* index);

VectorStatus NVectorDotProductFloat(const float* a, const float* b, int count, float* result);
