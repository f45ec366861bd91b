#pragma once

#include <array>

/**
 * Remembers how much power came in at which level of a detector: that of the last tenths of a second in which
 * anything was heard.
 */
class NLevelHistory {
public:
    /** Forgets all. */
    void Setup(double sampleRate);

    /** The level is a logarithm. */
    void Add(float power, float level, int sampleCount);
    /** As if all had come in at other levels. */
    void MoveLevels(float distance);

    /** The power that comes out when each level has a gain. */
    double GetPower(auto&& getGain) const {
        double sum = 0;
        for (const auto& [power, level] : steps_) {
            const double gain = power > 0 ? getGain(level) : 0;
            sum += power * gain * gain;
        }
        return sum;
    }

private:
    struct Step {
        float power = 0, level = 0;
    };
    std::array<Step, 64> steps_;
    int current_ = 0;
    int stepLength_ = 1, untilNext_ = 0;  // in samples
};
