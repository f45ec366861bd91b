#pragma once

#include <array>
#include <cstdint>
#include <optional>

#include "dsp/NLoudnessAnalyzer.h"

/** Counts how often sound reaches each level from -60 to 0 dB. */
class NLoudnessDistribution {
public:
    static constexpr int lowestLevel = -60, levelCount = 61;

    struct Curve {
        /** How often each level was reached, from 0 to 1. Of nearly no sound, the mere counts. */
        std::array<double, levelCount> heights{};

        /** The first and the last level at which the curve has a certain height, if it ever gets there. */
        struct Range {
            double low, high;
        };
        std::optional<Range> range;
    };

    /** What is stored of it, which is quick to copy. */
    struct Record {
        NLoudnessSettings settings;
        bool isLogarithmic = true;  // whether curves show rare levels better
        std::array<std::uint32_t, levelCount> counts{};
        double power = 0;  // that sound has reached, which is not stored

        /** The counts get an item of their own. */
        void Store(const NXMLStoreContext& context);
    };
    Record GetRecord() const { return {analyzer_.settings, isLogarithmic, counts_, analyzer_.GetPower()}; }
    void SetRecord(const Record& record);
    void Store(const NXMLStoreContext& context) {
        Record record = GetRecord();
        record.Store(context);
        SetRecord(record);
    }

    bool isLogarithmic = true;

    /** What is changed here counts after the next Setup. */
    NLoudnessSettings& Settings() { return analyzer_.settings; }

    /** Keeps the counts: levels are the same at any rate. It takes long to build large windows. */
    void Setup(double sampleRate);
    void Reset();

    void Process(const float* const* channels, int channelCount, int count);

    /** Goes on as another one, which gets what was here. */
    void Exchange(NLoudnessDistribution& other);

    /** Another number whenever the counts have changed. */
    std::uint32_t ChangeCount() const { return changeCount_; }

    Curve ComputeCurve(std::optional<double> rangeHeight = {}) const;

private:
    void Count(float level);

    NLoudnessAnalyzer analyzer_;
    double sampleRate_ = 0;
    std::array<std::uint32_t, levelCount> counts_{};
    std::uint32_t changeCount_ = 0;
};
