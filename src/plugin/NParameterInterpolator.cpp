#include "plugin/NParameterInterpolator.h"

static constexpr double smallestDistance = 1e-5;

void NParameterInterpolator::SetParameters(std::span<NEffectParameter> parameters) {
    ramps_.clear();
    for (NEffectParameter& parameter : parameters)
        if (parameter.isInterpolated) ramps_.push_back({&parameter, parameter.Position()});
    Reset();
}

bool NParameterInterpolator::Prepare(int sampleCount) {
    if (isReset_.exchange(false)) {
        for (Ramp& ramp : ramps_) ramp.position = ramp.parameter->Position();
        return false;
    }

    bool isMoving = false;
    for (Ramp& ramp : ramps_) {
        ramp.target = ramp.parameter->Position();
        const double distance = ramp.target - ramp.position;
        ramp.step = std::abs(distance) > smallestDistance ? distance / sampleCount : 0;
        isMoving |= ramp.step != 0;
    }
    return isMoving;
}

void NParameterInterpolator::SetForNext(int sampleCount) {
    for (Ramp& ramp : ramps_) {
        if (ramp.step == 0) continue;
        ramp.parameter->Interpolate(ramp.position);
        ramp.position += ramp.step * sampleCount;
    }
}

void NParameterInterpolator::Finish() {
    for (Ramp& ramp : ramps_) {
        ramp.parameter->EndInterpolation();
        ramp.position = ramp.target;
    }
}
