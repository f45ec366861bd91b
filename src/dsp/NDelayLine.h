#pragma once

#include <span>
#include <vector>

/**
 * Gives back each sample a fixed number of samples later. The length may change while sound runs: what is in
 * the line is stretched then, which suits measurements. What is heard goes through an NSoundDelay.
 */
class NDelayLine {
public:
    /** Up to this length, changing it allocates nothing. */
    void Reserve(int longest) { ring_.reserve(longest); }

    /** Stretches or squeezes the samples in the line. */
    void SetLength(int length);
    int Length() const { return static_cast<int>(ring_.size()); }

    /** The destination may be the source. */
    void Process(float* destination, const float* source, int count);

    /** Leaves the line as if this sample had come in for a long time. */
    void Fill(float sample);

    /** Makes all that is in the line louder. */
    void Scale(float factor);

    /** What is in the line, in no order. */
    std::span<const float> Samples() const { return ring_; }

private:
    std::vector<float> ring_;
    int position_ = 0;  // where the oldest sample stands
};
