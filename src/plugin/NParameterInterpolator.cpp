#include "plugin/NParameterInterpolator.h"

static constexpr double smallestDistance = 1e-5;

void NParameterInterpolator::Exchange(std::vector<Ramp>& ramps) {
    ramps_.swap(ramps);
    Reset();
}

bool NParameterInterpolator::Prepare(int sampleCount, int longestSegment) {
    const bool wasReset = isReset_;
    if (wasReset) isReset_ = false;
    const bool jumps = wasReset || sampleCount <= longestSegment;
    bool isMoving = false;
    for (Ramp& ramp : ramps_) {
        ramp.target = ramp.adapter->GetValue(ramp.index);
        if (jumps) ramp.position = ramp.target;
        const double distance = ramp.target - ramp.position;
        ramp.step = std::abs(distance) > smallestDistance ? distance / sampleCount : 0;
        isMoving |= ramp.step != 0;
    }
    return isMoving;
}

void NParameterInterpolator::SetForNext(int sampleCount) {
    for (Ramp& ramp : ramps_) {
        if (ramp.step == 0) continue;
        ramp.adapter->Interpolate(ramp.index, ramp.position);
        ramp.position += ramp.step * sampleCount;
    }
}

void NParameterInterpolator::Finish() {
    for (Ramp& ramp : ramps_) {
        if (ramp.step != 0) ramp.adapter->EndInterpolation(ramp.index, ramp.target);
        ramp.position = ramp.target;
    }
}
