/*
 * Smooths one period of a repeating curve in place with a bell of weights. SetWidth must come
 * before Apply.
 */
#include "dsp/NGaussianKernel.h"

#include <algorithm>
#include <cmath>

#include "vector/FloatRoutines.h"
#include "vector/VectorReductions.h"

void NGaussianKernel::SetWidth(double width) {
    const int reach = static_cast<int>(std::ceil(width)), count = 2 * reach + 1;
    if (count == std::ssize(weights_)) return;
    weights_.resize(count);
    width = std::max(width, 1e-9);  // of 0, only the middle is left
    for (int i = 0; i < count; ++i)
        weights_[i] = static_cast<float>(std::exp(-std::pow(2 * (i - reach) / width, 2)));
    // The weights add up to 1, so a level curve keeps its height.
    NScaleFloats(weights_.data(), count, 1 / NSumFloats(weights_.data(), count));
}

void NGaussianKernel::Apply(float* period, int count) {
    const int weightCount = static_cast<int>(weights_.size()), reach = weightCount / 2;
    repeated_.resize(count + 2 * reach);
    // Begins reach samples before the period, wrapped round: at 5 for 8 samples and a reach of 3.
    // The remainder keeps this positive even if the reach exceeds the period.
    for (int i = 0, position = count - reach % count; i < std::ssize(repeated_); ++i, ++position)
        repeated_[i] = period[position % count];
    for (int i = 0; i < count; ++i)
        NVectorDotProductFloat(&period[i], weights_.data(), &repeated_[i], weightCount);
}
