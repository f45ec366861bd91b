#include "plugin/NParameterInterpolator.h"

static constexpr double smallestWay = 1e-5;

void NParameterInterpolator::SetParameters(std::span<NEffectParameter> parameters) {
    ways_.clear();
    for (NEffectParameter& parameter : parameters)
        if (parameter.isInterpolated) ways_.push_back({&parameter, parameter.Position()});
    Reset();
}

bool NParameterInterpolator::Prepare(int sampleCount) {
    if (isReset_.exchange(false)) {
        for (Way& way : ways_) way.position = way.parameter->Position();
        return false;
    }

    bool isMoving = false;
    for (Way& way : ways_) {
        way.target = way.parameter->Position();
        const double distance = way.target - way.position;
        way.step = std::abs(distance) > smallestWay ? distance / sampleCount : 0;
        isMoving |= way.step != 0;
    }
    return isMoving;
}

void NParameterInterpolator::SetForNext(int sampleCount) {
    for (Way& way : ways_) {
        if (way.step == 0) continue;
        way.parameter->Interpolate(way.position);
        way.position += way.step * sampleCount;
    }
}

void NParameterInterpolator::Finish() {
    for (Way& way : ways_) {
        way.parameter->EndInterpolation();
        way.position = way.target;
    }
}
