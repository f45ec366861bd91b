#pragma once

#include <cmath>

#include "dsp/NKWeighting.h"
#include "dsp/NMovingAverage.h"

/**
 * Keeps the output of an effect as loud as its input. It measures each block before and after the effect.
 *
 * The averages know a change of settings only after a while. Until then, the effect tells how much louder it
 * has become, which is undone at once (FollowJump), and nothing gets louder than sound was lately
 * (MeasureAnew).
 */
class NAutoGainProcessor {
public:
    /** In samples. In longer blocks, the gain would jump at a hit after silence. */
    static constexpr int longestBlock = 64;

    /** Amplifies nothing at first, and then more and more. The time is in seconds. */
    void Setup(double sampleRate, int channelCount, double warmUpTime = 2);

    /** How many samples later the sound comes out of the effect. Up to 0.15 seconds allocate nothing. */
    void SetDelay(int delay) { input_.SetDelay(delay); }

    void MeasureInput(const float* const* channels, int count);

    /**
     * Stands in for MeasureInput where an effect has no input: the mean square that its output shall have.
     */
    void SetInputPower(double power) {
        inputPower_ = {power, power};
        loudest_ = HUGE_VAL;
    }

    /** Scales the channels in place, by a gain that moves evenly from that of the last block to a new one. */
    void MeasureOutputAndCompensate(float* const* channels, int count);

    /**
     * Other settings have made the effect louder by a factor. That is undone right behind it, until the
     * gain of the output has taken it over.
     */
    void FollowJump(double factor) { levelling_ /= factor; }
    /** Scales what has just come out of the effect, at its own rate. */
    void Level(float* const* channels, int channelCount, int count, double effectRate);
    /** False where much sound passes by the effect: the gain takes nothing over from the levelling then. */
    bool levelsMostSound = true;
    /** The gain takes over all of it at once, before the effect begins anew. */
    void EndLevelling();
    /** By what factor Level scales now. */
    double Levelling() const { return levelling_; }

    /** What it did to the effect's output last; 0 at first. */
    double GetLatestGain() const { return gain_ * levelling_; }

    /** What comes may be much louder: warms up anew. Returns the factor by which that changes the gain. */
    double BeginQuietly();

    /** The effect sounds different from now on, so measuring begins anew. */
    void MeasureAnew();

private:
    /** A mean square that is known to lie in a range. */
    struct Power {
        double low = 0, high = 0;
    };

    /** Measures the K-weighted power of all channels over the last 0.4 seconds. */
    class Meter {
    public:
        void Setup(double sampleRate, int channelCount);
        /** Measures anew, but still knows what has just sounded. */
        void ForgetAverage() { average_.Reset(); }
        void SetDelay(int delay);
        /** As if all sound so far had been so much louder. */
        void Scale(double gain);
        Power Measure(const float* const* channels, int count);

    private:
        NKWeighting weighting_;
        int channelCount_ = 0;
        NDelayLine delay_;
        NMovingAverage average_;

        // A hit reaches the meter behind the effect a little later than the one before it. Without a range of
        // doubt, which is twice what the latest samples add to the power, each hit after silence would make
        // the gain jump.
        NMovingAverage latest_;
        double doubtShare_ = 0;
    };

    void TakeOverLevelling();
    void RaiseLimit(int count);
    double ChooseGain(const Power& output) const;
    double FindHighestPeak(double peak, int count);
    void LearnLoudest(double wanted, int count);
    void CompensateBelow(double highest, double gain, float* const* channels, int count);

    int channelCount_ = 0;
    Meter input_, output_;
    Power inputPower_;
    double fullGain_ = 1;  // what makes the output as loud as the input now
    double gain_ = 0;      // at the end of the last block
    double levelling_ = 1;
    double handedOver_ = 1;  // by the levelling since the last block

    double sampleRate_ = 0;
    int warmUp_ = 0;        // samples until the limit rises
    double gainLimit_ = 1;  // for now
    int settlingSize_ = 0;  // samples after a change until the averages know the present settings
    int untilSettled_ = 0;  // samples until then
    int untilLenient_ = 0;  // samples until settings seem to move all the time
    double loudest_ = 0;    // amplitude that came in or was heard lately
    double recent_ = 0;     // amplitude that came out of the effect lately, before the gain
};
