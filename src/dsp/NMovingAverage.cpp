#include "dsp/NMovingAverage.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "vector/VectorLoop.h"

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

/** Calls replace(entering, leaving, size) for pieces that need no renewal. */
template <class Sample, class Replace>
void NMovingAverage::TakePieces(Sample* samples, int count, Replace replace) {
    constexpr int longestPiece = 128;
    float leaving[longestPiece];
    while (count > 0) {
        const int size = std::min({count, untilRenewal_, longestPiece});
        window_.Process(leaving, samples, size);
        replace(samples, leaving, size);
        untilRenewal_ -= size;
        if (untilRenewal_ == 0) Renew();
        samples += size;
        count -= size;
    }
}

void NMovingAverage::Process(float* samples, int count) {
    const double share = 1.0 / window_.Length();
    TakePieces(samples, count, [=, this](float* piece, const float* leaving, int size) {
        for (int i = 0; i < size; ++i) {
            const double entering = piece[i];
            sum_ += entering - leaving[i];
            nextSum_ += entering;
            piece[i] = static_cast<float>(sum_ * share);
        }
    });
}

/** In doubles: what rounding to floats left of a loud sound would outlast it, and be louder than silence. */
static double Sum(const float* samples, int count) {
    return simd::Accumulate(samples, count, 0.0, std::plus());
}

void NMovingAverage::Feed(const float* samples, int count) {
    TakePieces(samples, count, [this](const float* piece, const float* leaving, int size) {
        const double entering = Sum(piece, size);
        sum_ += entering - Sum(leaving, size);
        nextSum_ += entering;
    });
}

void NMovingAverage::Scale(float factor) {
    window_.Scale(factor);
    sum_ *= factor;
    nextSum_ *= factor;
}

void NMovingAverage::Reset(float average) {
    window_.Fill(average);
    nextSum_ = static_cast<double>(average) * window_.Length();
    Renew();
}
