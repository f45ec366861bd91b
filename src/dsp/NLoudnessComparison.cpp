#include "dsp/NLoudnessComparison.h"

#include <algorithm>
#include <cmath>

void NLoudnessComparison::BeginAnew() {
    inputSum_ = outputSum_ = 0;
    untilSum_ = averagingSize_;
    gain_ = 1;
}

/** What was heard counts on, but soon less than what comes. */
void NLoudnessComparison::FollowOutputGain(double factor) {
    const double weight = untilSum_ > 0 ? 1 : 0.1;
    inputSum_ *= weight;
    outputSum_ *= weight * factor * factor;
    gain_ /= factor;
    untilSum_ = averagingSize_;
}

/** By power, so that pauses change nothing. Until there is a sum, the latest powers have to do. */
void NLoudnessComparison::Add(double inputPower, double outputPower, int sampleCount) {
    constexpr double silence = 1e-10, lowest = 0.01, highest = 100;
    if (!std::isfinite(inputPower + outputPower)) return;
    if (untilSum_ == 0) {
        inputSum_ += inputPower * sampleCount;
        outputSum_ += outputPower * sampleCount;
    }
    untilSum_ = std::max(untilSum_ - sampleCount, 0);
    const bool hasSum = outputSum_ > silence;
    const double input = hasSum ? inputSum_ : inputPower, output = hasSum ? outputSum_ : outputPower;
    gain_ = output < silence ? 1 : std::clamp(std::sqrt(input / output), lowest, highest);
}
