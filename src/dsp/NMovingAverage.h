#pragma once

#include "dsp/NDelayLine.h"

/** The average of the last samples. The length of its window may change while sound runs. */
class NMovingAverage {
public:
    NMovingAverage() { SetLength(1); }

    /** Up to this length, changing it allocates nothing. */
    void Reserve(int longest) { window_.Reserve(longest); }

    /** At least 1. Keeps what is in the window, so that the average goes on from where it was. */
    void SetLength(int length);

    /** Replaces each sample by the average that is reached there. */
    void Process(float* samples, int count);

    /** Much faster than Process, where only the average at the end counts. */
    void Feed(const float* samples, int count);

    double Average() const { return sum_ / window_.Length(); }

    /** As if all samples so far had been multiplied by a factor. */
    void Scale(float factor);

    /** Forgets all samples so far, and begins with this average. */
    void Reset(float average = 0);

private:
    template <class Sample, class Replace> void TakePieces(Sample* samples, int count, Replace replace);
    void Renew();

    NDelayLine window_;
    double sum_ = 0;
    double nextSum_ = 0;    // the sum of the samples since the last renewal
    int untilRenewal_ = 1;  // when the next sum covers the whole window, and takes over with its fewer errors
};
