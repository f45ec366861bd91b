#include "compressor/NLevelHistory.h"

void NLevelHistory::Setup(double sampleRate) {
    constexpr double stepTime = 0.005;  // in seconds
    steps_ = {};
    stepLength_ = untilNext_ = static_cast<int>(stepTime * sampleRate) + 1;
}

void NLevelHistory::Add(float power, float level, int sampleCount) {
    constexpr float silence = 1e-8f;  // the power of a sample
    if (power < silence * sampleCount) return;
    if (untilNext_ <= 0) {
        untilNext_ = stepLength_;
        current_ = (current_ + 1) % steps_.size();
        steps_[current_] = {};
    }
    untilNext_ -= sampleCount;
    Step& step = steps_[current_];
    step.power += power;
    if (step.power > 0) step.level += power / step.power * (level - step.level);
}

void NLevelHistory::MoveLevels(float distance) {
    for (Step& step : steps_) step.level += distance;
}
