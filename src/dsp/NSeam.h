#pragma once

#include <array>

#include "dsp/NCrossFade.h"

/**
 * Joins sounds that do not follow from each other: what was heard last runs back, and fades into the new
 * sound. It is never louder than either of them.
 */
class NSeam {
public:
    /** In place. Sound that comes after the same sample as the last one stays as it is. */
    void Process(float* sound, int count, float sampleBefore);

private:
    static constexpr int length = 256;

    void Open();
    void Remember(const float* sound, int count);

    float last_ = 0;         // sample that came in
    int oldest_ = 0;         // in what was heard
    int position_ = length;  // in the past; at its end without a seam
    NCrossFade fade_;
    std::array<float, length> heard_{};
    std::array<float, length> past_;  // from the seam back
};
