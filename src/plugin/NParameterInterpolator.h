#pragma once

#include <atomic>
#include <vector>

#include "plugin/NAutomationAdapter.h"

/**
 * Moves parameters evenly through a long block, from where they were after the last one to where the host has
 * set them since.
 *
 *     if (interpolator.Prepare(sampleCount, longestSegment)) {
 *         for (each segment) {
 *             interpolator.SetForNext(segmentLength);
 *             Process(segment);
 *         }
 *         interpolator.Finish();
 *     }
 */
class NParameterInterpolator {
public:
    struct Ramp {
        NAutomationAdapter* adapter;
        int index;  // within the adapter
        double position = 0;
        double target = 0;
        double step = 0;  // for each sample
    };

    /** Takes other parameters, and leaves those that it had. Between two blocks. */
    void Exchange(std::vector<Ramp>& ramps);

    /** The next block takes all values as they are. On any thread. */
    void Reset() { isReset_ = true; }

    /** False when nothing has moved, or the block is one segment, which takes all values as they are. */
    bool Prepare(int sampleCount, int longestSegment);
    /** Sets the values for so many samples. */
    void SetForNext(int sampleCount);
    void Finish();

private:
    std::vector<Ramp> ramps_;
    std::atomic<bool> isReset_ = true;
};
