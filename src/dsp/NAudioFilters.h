#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

#include "dsp/NFilterType.h"
#include "dsp/NVectorFilterState.h"

/**
 * Filters for sound, made of sections of the second order. All channels share a filter, and each has states
 * of its own.
 *
 *     FilterBank<10> lowPass;
 *     lowPass.SetCascade(FilterType::LowPass, 1000, sampleRate, 2);  // 24 dB/oct
 *     lowPass.Process(states[channel], output, input, count);
 */
namespace NAudioFilters {

/** How users see a type. */
struct FilterTypeTexts {
    NString name;
    NString icon;
    int slope;  // in decibels an octave, 0 for types without one
};
const FilterTypeTexts& GetTexts(FilterType type);

/** "Low-pass (24 dB/oct)" for a low-pass of order 2 with a blank before its slope. */
NString GetFilterDescription(FilterType type, int order, const NString& beforeSlope);

/**
 * The taps of one section, after the Audio EQ Cookbook where it is of the second order. One that is not below
 * half the sample rate lets the sound pass.
 */
NBiquadTaps DesignSection(FilterType type, double gainDb, double frequency, double sampleRate, double q);

/** One section of a filter. */
class Filter {
public:
    void SetTaps(const NBiquadTaps& taps);
    const NBiquadTaps& Taps() const { return taps_; }

private:
    NBiquadTaps taps_ = {1, 0, 0, 1, 0, 0};
};

/** Sections that filter one after the other. */
template <int capacity> struct FilterBank {
    static constexpr int groupSize = NVectorFilterState::mostSections;
    using State = std::array<NVectorFilterState, (capacity + groupSize - 1) / groupSize>;

    std::array<Filter, capacity> sections;
    int count = 0;
    int fadeLength = 1024;  // in samples, from sections to others

    /** Removes all sections. Those that come are for sound of this rate. */
    void Clear(double sampleRate) {
        constexpr double fadeTime = 0.02;
        count = 0;
        fadeLength = static_cast<int>(fadeTime * sampleRate) + 1;
    }
    void Add(const NBiquadTaps& taps) { sections[count++].SetTaps(taps); }

    /** A Butterworth LowPass or HighPass with 12 dB/oct for each order up to 10. Order 0 gives 6 dB/oct. */
    void SetCascade(FilterType type, double frequency, double sampleRate, int order);

    /**
     * Copies the sound when there is no section. The destination may be the source. Sections that come later
     * know nothing of the sound before.
     */
    void Process(State& states, float* destination, const float* source, int size) const;
};

template <int capacity>
void FilterBank<capacity>::SetCascade(FilterType type, double frequency, double sampleRate, int order) {
    Clear(sampleRate);
    if (order <= 0) {
        const FilterType gentle = type == FilterType::LowPass ? FilterType::LowPass6 : FilterType::HighPass6;
        return Add(DesignSection(gentle, 0, frequency, sampleRate, 0));
    }
    order = std::min(order, capacity);
    for (int k = 0; k < order; ++k) {
        const double q = 0.5 / std::sin((2 * k + 1) * std::numbers::pi / (4 * order));
        Add(DesignSection(type, 0, frequency, sampleRate, q));
    }
}

template <int capacity>
void FilterBank<capacity>::Process(State& states, float* destination, const float* source, int size) const {
    if (count == 0 && destination != source) std::copy_n(source, size, destination);
    const std::span inUse = std::span(sections).first(count);
    for (int start = 0; start < count; start += groupSize) {
        const std::span group = inUse.subspan(start, std::min(groupSize, count - start));
        states[start / groupSize].Process(group, fadeLength, destination, source, size);
        source = destination;
    }
    const int usedCount = (count + groupSize - 1) / groupSize;
    for (NVectorFilterState& unused : std::span(states).subspan(usedCount)) {
        if (unused.IsEmpty()) return;  // and so are those behind it
        unused.Forget();
    }
}

}  // namespace NAudioFilters
