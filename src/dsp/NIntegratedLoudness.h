#pragma once

#include <array>
#include <atomic>

#include "dsp/NKWeighting.h"

/** How much the power of a channel counts for the loudness: surround channels are the fourth and later. */
constexpr double NLoudnessWeight(std::size_t channel) { return channel < 3 ? 1 : 1.41; }

/**
 * The loudness of a whole programme after ITU-R BS.1770: pauses and quiet parts don't count. Sound feeds it
 * while an editor reads it, and neither waits for the other.
 */
class NIntegratedLoudness {
public:
    /** Takes up to 8 channels. */
    void Setup(double sampleRate, int channelCount);

    /** Begins a new programme with the sound that comes next. */
    void Restart() { isRestarting_ = true; }

    void Feed(const float* const* channels, int count);

    /** The mean square of all blocks that count, or 0 while there is none. */
    double Power() const { return power_; }

private:
    void Reset();
    void FeedPiece(const float* const* channels, int start, int count);
    void EndHop();
    void AddBlock(double power);

    NKWeighting weighting_;
    int channelCount_ = 0;

    // A block lasts 0.4 seconds, and one begins every 0.1 seconds: it consists of four hops.
    int hopLength_ = 1, position_ = 0;
    std::array<double, 4> hopEnergies_{};  // the one that is being added up comes last
    int hopCount_ = 0;

    std::vector<double> blocks_;  // the powers of the latest ones that are no pause
    double soundingPower_ = 0;    // the sum over all blocks that are no pause
    std::size_t soundingCount_ = 0;
    std::atomic<double> power_ = 0;
    std::atomic<bool> isRestarting_ = false;
};
