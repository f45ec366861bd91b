#pragma once

#include <optional>

#include "dsp/NKWeighting.h"

/**
 * Finds the gain that makes all that comes out of a compressor as loud as what went in. The gain leaves the
 * dry sound alone that may be mixed in.
 */
class NLoudnessComparison {
public:
    void Setup(double sampleRate, int channelCount);

    /** The compressor works differently from now on. */
    void BeginAnew();

    /** Takes sound with the gains that the compressor gives its samples, and one that all have in common. */
    void Add(int channel, const float* sound, const float* gains, double gain, int count);

    /** With a share of dry sound, as an amplitude. Nothing while all was silent. */
    std::optional<double> FindGain(double dryShare) const;

private:
    /** Sums over K-weighted samples. */
    struct Powers {
        void Scale(double factor);
        void Add(const Powers& other);

        double input = 0, processed = 0;
        double product = 0;  // of both, since they add up as waves
    };
    struct Channel {
        NKWeighting weighting;
        Powers all;          // since the last beginning, so that pauses change nothing
        Powers latest;       // stand in while that was too short a time ago
        double seconds = 0;  // in all

        // How long automation has let it begin anew every moment: the latest sound is that of all this time.
        double automatedSeconds = 0;
    };

    double sampleRate_ = 0;
    std::vector<Channel> channels_;
};
