#pragma once

#include <atomic>

#include "dsp/NIntegratedLoudness.h"
#include "dsp/NMovingAverage.h"

/**
 * Measures loudness as ITU-R BS.1770 says, for all channels together. Sound feeds it while an editor reads
 * it, and neither waits for the other.
 */
class NLoudnessMeter {
public:
    enum Measure { Momentary, ShortTerm, Integrated };  // over 0.4 and 3 seconds, and since the last reset
    Measure GetMeasure() const { return measure_; }
    /** Forgets the maximum, which another measure has found. */
    void SetMeasure(Measure measure);

    std::atomic<bool> isWeighted = true;  // frequencies count as loud as people hear them

    /** Whether the channels are mid and side, which hold half the power of left and right. */
    bool hearsMidAndSide = false;

    void SetFormat(int channelCount, double sampleRate);

    void Feed(const float* const* channels, int sampleCount);

    /**
     * Mean squares: the latest one, and the loudest one since the last reset. An integrated one has no
     * maximum.
     */
    double Loudness() const { return loudness_; }
    double Maximum() const { return maximum_; }
    void ResetMaximum();

    /** In LU: 0 is what a programme should have, -23 LUFS. */
    static double ToLU(double meanSquare);

private:
    void FeedPiece(const float* const* channels, int start, int count);

    std::atomic<Measure> measure_ = ShortTerm;
    int channelCount_ = 0;
    NKWeighting weighting_;
    NMovingAverage averages_[2];  // momentary and short-term, of all channels together
    NIntegratedLoudness integrated_;
    std::atomic<double> loudness_ = 0, maximum_ = 0;
};
