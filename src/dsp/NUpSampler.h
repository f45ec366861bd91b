#pragma once

#include <vector>

#include "dsp/NFIRFilter.h"
#include "vector/NRecursiveResampler.h"

/**
 * Lets an effect run at a multiple of the host's sample rate. Each channel has one of its own:
 *
 *     upSampler.UpSample(hostInput, count);
 *     effect.Process(upSampler.Output(), upSampler.Input(), count * factor);
 *     upSampler.DownSample(hostOutput, count);
 */
class NUpSampler {
public:
    struct Settings {
        double sampleRate = 44100;  // of the host
        int factor = 1;
        bool isHighQuality = true;  // linear phase, at the cost of latency

        bool operator==(const Settings&) const = default;
    };

    /** How much later the sound comes out, in samples of the host. */
    static int Latency(const Settings& settings);

    /** Designs the filters and forgets all samples so far. */
    void Initialize(const Settings& settings);
    const Settings& CurrentSettings() const { return settings_; }

    /** Blocks of the host up to this length allocate nothing. */
    void Reserve(int longestBlock);

    /** Fills the input of the effect, and its output with silence. */
    void UpSample(const float* source, int count);

    /** Brings the output of the effect to the host's rate, and may add it to what the destination holds. */
    void DownSample(float* destination, int count, bool isAdded = false);

    /** For each sample of the host there are `factor` samples here. */
    float* Input() { return input_.data(); }
    float* Output() { return output_.data(); }

private:
    Settings settings_;
    NFIRFilter linearPhaseUp_, linearPhaseDown_;
    NRecursiveResampler plain_;
    std::vector<float> input_, output_;
};
