#include "dsp/NMovingAverage.h"

#include <algorithm>
#include <numeric>

void NMovingAverage::SetLength(int length) {
    length = std::max(length, 1);
    if (length == window_.Length()) return;
    window_.SetLength(length);
    const std::span<const float> samples = window_.Samples();
    nextSum_ = std::accumulate(samples.begin(), samples.end(), 0.0);
    Renew();
}

/** Errors of rounding would otherwise add up for ever: after a loud sound, silence would never be silent. */
void NMovingAverage::Renew() {
    sum_ = nextSum_;
    nextSum_ = 0;
    untilRenewal_ = window_.Length();
}

void NMovingAverage::Process(float* samples, int count) {
    constexpr int longestPiece = 128;
    float leaving[longestPiece];
    const double share = 1.0 / window_.Length();
    while (count > 0) {
        const int size = std::min({count, untilRenewal_, longestPiece});
        window_.Process(leaving, samples, size);
        for (int i = 0; i < size; ++i) {
            const double entering = samples[i];
            sum_ += entering - leaving[i];
            nextSum_ += entering;
            samples[i] = static_cast<float>(sum_ * share);
        }
        untilRenewal_ -= size;
        if (untilRenewal_ == 0) Renew();
        samples += size;
        count -= size;
    }
}

void NMovingAverage::Reset() {
    window_.Reset();
    nextSum_ = 0;
    Renew();
}
