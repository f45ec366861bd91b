#pragma once

#include <array>
#include <atomic>

/**
 * What a meter shows of some channels: levels that fall slowly, and the highest ones of the last moments.
 * Sound feeds it while an editor reads it, and neither waits for the other.
 */
class NLevelMeter {
public:
    static constexpr int channelCount = 8;

    void SetSampleRate(double sampleRate);

    /** The highest level in so many samples. */
    void Feed(int channel, double level, int sampleCount);

    double Level(int channel) const { return channels_[channel].level; }
    double HeldLevel(int channel) const { return channels_[channel].held; }

    /** The highest level of all channels since the last reset. */
    double Maximum() const { return maximum_; }
    void ResetMaximum() { maximum_ = 0; }

    void Reset();

private:
    struct Channel {
        std::atomic<double> level = 0, held = 0;
        int sinceHeld = 0;  // in samples
    };

    std::array<Channel, channelCount> channels_;
    std::atomic<double> maximum_ = 0;
    double releaseLength_ = 1;  // in samples
    int holdLength_ = 0;
};
