#include "dsp/NAudioFilters.h"

#include "core/NFormat.h"

namespace NAudioFilters {

const FilterTypeTexts& GetTexts(FilterType type) {
    static const FilterTypeTexts texts[] = {
        {"Peak", "peak", 0},          {"Low-shelf", "lowshelf", 0},  {"High-shelf", "highshelf", 0},
        {"Low-pass", "lowpass", 12},  {"High-pass", "highpass", 12}, {"Low-pass", "lowpass", 6},
        {"High-pass", "highpass", 6}, {"Band-pass", "bandpass", 0},  {"Notch", "notch", 0},
        {"All-pass", "allpass", 12},  {"All-pass", "allpass", 6},
    };
    return texts[static_cast<int>(type)];
}

NString GetFilterDescription(FilterType type, int order, const NString& beforeSlope) {
    const FilterTypeTexts& texts = GetTexts(type);
    if (texts.slope == 0) return texts.name;
    return NFormatText("{0}{2}({1} dB/oct)", texts.name, texts.slope * order, beforeSlope);
}

NBiquadTaps DesignSection(FilterType type, double gainDb, double frequency, double sampleRate, double q) {
    if (!(frequency < sampleRate / 2)) return {1, 0, 0, 1, 0, 0};

    const double angle = 2 * std::numbers::pi * frequency / sampleRate;
    const double c = std::cos(angle), alpha = std::sin(angle) / (2 * q);
    const double a = std::pow(10, gainDb / 40), above = a + 1, below = a - 1,
                 slope = 2 * std::sqrt(a) * alpha;
    const double decay = std::exp(-angle);  // of the types of the first order, from a sample to the next

    switch (type) {
        case FilterType::Peak:
            return {1 + alpha * a, -2 * c, 1 - alpha * a, 1 + alpha / a, -2 * c, 1 - alpha / a};
        case FilterType::LowShelf:
            return {a * (above - below * c + slope), 2 * a * (below - above * c),
                    a * (above - below * c - slope), above + below * c + slope,
                    -2 * (below + above * c),        above + below * c - slope};
        case FilterType::HighShelf:
            return {a * (above + below * c + slope), -2 * a * (below + above * c),
                    a * (above + below * c - slope), above - below * c + slope,
                    2 * (below - above * c),         above - below * c - slope};
        case FilterType::LowPass:
            return {(1 - c) / 2, 1 - c, (1 - c) / 2, 1 + alpha, -2 * c, 1 - alpha};
        case FilterType::HighPass:
            return {(1 + c) / 2, -(1 + c), (1 + c) / 2, 1 + alpha, -2 * c, 1 - alpha};
        case FilterType::LowPass6:
            return {1 - decay, 0, 0, 1, -decay, 0};
        case FilterType::HighPass6:
            return {(1 + decay) / 2, -(1 + decay) / 2, 0, 1, -decay, 0};
        case FilterType::BandPass:
            return {alpha, 0, -alpha, 1 + alpha, -2 * c, 1 - alpha};
        case FilterType::Notch:
            return {1, -2 * c, 1, 1 + alpha, -2 * c, 1 - alpha};
        case FilterType::AllPass:
            return {1 - alpha, -2 * c, 1 + alpha, 1 + alpha, -2 * c, 1 - alpha};
        case FilterType::AllPass6:
            return {decay, -1, 0, 1, -decay, 0};
    }
    throw NException("Invalid filter type.", 2);
}

void Filter::SetTaps(const NBiquadTaps& taps) {
    taps_ = taps;
    if (taps_.b0 == 0) taps_.b0 = 1e-15;  // with 0, NBiquadFilter would keep its old taps
}

}  // namespace NAudioFilters
