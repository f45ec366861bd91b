#pragma once

#include <atomic>
#include <vector>

#include "plugin/NEffectParameter.h"

/**
 * Moves parameters evenly through a long block, from where they were after the last one to where the host has
 * set them since.
 *
 *     if (interpolator.Prepare(sampleCount)) {
 *         for (each segment) {
 *             interpolator.SetForNext(segmentLength);
 *             Process(segment);
 *         }
 *         interpolator.Finish();
 *     }
 */
class NParameterInterpolator {
public:
    /** Those of them that are to be interpolated. */
    void SetParameters(std::span<NEffectParameter> parameters);

    /** The next block takes all values as they are. On any thread. */
    void Reset() { isReset_ = true; }

    /** False when nothing has moved. */
    bool Prepare(int sampleCount);
    /** Sets the values for so many samples. */
    void SetForNext(int sampleCount);
    void Finish();

private:
    struct Ramp {
        NEffectParameter* parameter;
        double position;
        double target = 0;
        double step = 0;  // for each sample
    };

    std::vector<Ramp> ramps_;
    std::atomic<bool> isReset_ = true;
};
