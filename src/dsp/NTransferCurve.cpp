#include "dsp/NTransferCurve.h"

#include <algorithm>

#include "vector/VectorLimits.h"

static constexpr double silence = 1e-15;  // whose logarithm still is a number

NTransferCurve::NTransferCurve(NEnvelope amplitudes, NLevelScale scale) : scale_(scale) {
    const auto convert = [scale](double& amplitude) {
        amplitude = NToScale(std::max(amplitude, silence), scale);
    };
    for (NEnvelope::ControlPoint& point : amplitudes.points) {
        convert(point.x);
        convert(point.y);
    }
    for (double* limit : {&amplitudes.minX, &amplitudes.maxX, &amplitudes.minY, &amplitudes.maxY})
        convert(*limit);
    computer_.Prepare(amplitudes);
}

void NTransferCurve::Prepare(const NEnvelope& logarithms) {
    scale_ = NLevelScale::Logarithm;
    computer_.Prepare(logarithms);
}

double NTransferCurve::GetValue(double level) {
    if (scale_ == NLevelScale::Logarithm) return computer_.GetValue(level);
    const double value = computer_.GetValue(NToScale(std::exp(level), scale_));
    return std::log(NFromScale(std::max(value, silence), scale_));
}

void NTransferCurve::Map(float* levels, int count) {
    if (scale_ == NLevelScale::Logarithm) return computer_.Map(levels, count);
    NChangeScale(levels, count, NLevelScale::Logarithm, scale_);
    computer_.Map(levels, count);
    NVectorThresholdFloatInPlace(levels, count, static_cast<float>(silence));
    NChangeScale(levels, count, scale_, NLevelScale::Logarithm);
}
