#include "gui/graphs/NScales.h"

#include "core/NFormat.h"
#include "core/NRound.h"
#include "core/NTranslate.h"

NAxisRenderer NVolumeScale(int maximumDb) {
    constexpr int quietestDb = -120, stepDb = 6;
    NAxisRenderer scale;
    scale.hasGridLines = true;
    scale.marks.push_back({NTranslate("silence"), 0});
    for (int db = quietestDb; db <= maximumDb; db += stepDb)
        scale.marks.push_back({NFormatText("{0} dB", db), std::pow(10, (db - maximumDb) / 40.0)});
    return scale;
}

NAxisRenderer NDecibelScale(double minimumDb, double maximumDb, int step, bool showsUnit) {
    int first = static_cast<int>(NRound(minimumDb));
    const int last = static_cast<int>(NRound(maximumDb));
    if (first < 0 && last >= 0) first = first / step * step;

    NAxisRenderer scale;
    for (int db = first; db <= last; db += step) {
        const double value = db == last ? 1 : (db - minimumDb) / (maximumDb - minimumDb);
        scale.marks.push_back({showsUnit ? NFormatText("{0} dB", db) : NString::FromInteger(db), value});
    }
    return scale;
}

NAxisRenderer NFrequencyScale(double minimum, double maximum) {
    struct Step {
        double hertz;
        const char* label;
        int lineCount = 0;  // after it
        double lineDistance = 0;
    };
    static constexpr Step steps[] = {{20, "20", 2, 10},     {50, "50", 4, 10},     {100, "100"},
                                     {200, "200", 2, 100},  {500, "500", 4, 100},  {1000, "1k"},
                                     {2000, "2k", 2, 1000}, {5000, "5k", 4, 1000}, {10000, "10k"},
                                     {20000, "20k"}};
    constexpr double tolerance = 1e-9;
    const auto getPlace = [&](double hertz) { return (std::log10(hertz) - minimum) / (maximum - minimum); };

    NAxisRenderer scale;
    scale.hasGridLines = true;
    for (const Step& step : steps) {
        const double place = getPlace(step.hertz);
        if (place < -tolerance || place > 1 + tolerance) continue;
        NAxisRenderer::Mark& mark = scale.marks.emplace_back(step.label, place);
        for (int line = 1; line <= step.lineCount; ++line)
            mark.minorValues.push_back(getPlace(step.hertz + line * step.lineDistance));
    }
    return scale;
}

static NAxisRenderer MakeNumberScale(int minimum, int maximum, int step, const NString& unit) {
    NAxisRenderer scale;
    for (int number = minimum; number <= maximum; number += step) {
        const double place = static_cast<double>(number - minimum) / (maximum - minimum);
        scale.marks.push_back({NString::FromInteger(number) + unit, place});
    }
    return scale;
}

NAxisRenderer NPercentScale(int minimum, int maximum, int step) {
    return MakeNumberScale(minimum, maximum, step, "%");
}

NAxisRenderer NPercentScale(double minimum, double maximum) {
    constexpr int mostSteps = 5;
    constexpr double tolerance = 1e-9;
    const double width = maximum - minimum;
    double step = std::pow(10, std::floor(std::log10(width)) - 1);
    for (int index = 0; width > mostSteps * step * (1 + tolerance); ++index) step *= index % 3 == 1 ? 2.5 : 2;

    const int decimals = std::max(-static_cast<int>(std::floor(std::log10(100 * step) + tolerance)), 0);
    NAxisRenderer scale;
    const double first = std::ceil(minimum / step - tolerance), last = std::floor(maximum / step + tolerance);
    for (double index = first; index <= last; ++index) {
        const double place = std::clamp((index * step - minimum) / width, 0.0, 1.0);
        const double percents = 100 * index * step + 0.0;  // no "-0"
        scale.marks.push_back({NString::FromDouble(percents, decimals) + "%", place});
    }
    return scale;
}

NAxisRenderer NIntegerScale(int minimum, int maximum, int step, const NString& unit) {
    NAxisRenderer scale = MakeNumberScale(minimum, maximum, step, unit);
    scale.thinsEvenly = true;
    return scale;
}
