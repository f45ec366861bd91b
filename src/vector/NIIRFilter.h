#pragma once

#include <algorithm>
#include <span>
#include <type_traits>
#include <vector>

#include "vector/ScaledInteger.h"

/**
 * An IIR filter of any order for samples of any type. It computes in the type of its taps: float, double or
 * an NComplex of one of them. It is silent until it has taps.
 */
template <class Tap> class NIIRFilter {
public:
    /**
     * Takes b0 to bN, then a0 to aN: an even number of taps. Keeps the state unless the order changes.
     * Refuses an a0 of 0.
     */
    bool SetTaps(std::span<const Tap> taps);

    /**
     * Outputs that are integers are multiplied by 2^-scale, rounded and saturate at the ends of their range.
     * The destination may be the source.
     */
    template <class In, class Out> void Process(Out* destination, const In* source, int count, int scale = 0);

    /** Forgets all samples so far. */
    void Reset();

private:
    struct Lag {
        Tap b, a;
        Tap sum;  // what all samples so far add to the output this many samples ahead
    };

    template <class Out> static Out ToSample(auto output, double multiplier);

    std::vector<Lag> lags_ = std::vector<Lag>(1);
};

template <class Tap> bool NIIRFilter<Tap>::SetTaps(std::span<const Tap> taps) {
    const std::size_t count = taps.size() / 2;
    if (count == 0 || taps.size() % 2 != 0 || taps[count] == Tap()) return false;
    const Tap a0 = taps[count];
    if (lags_.size() != count) lags_.assign(count, {});
    for (std::size_t k = 0; k < count; ++k) {
        lags_[k].b = taps[k] / a0;
        lags_[k].a = taps[count + k] / a0;
    }
    return true;
}

template <class Tap>
template <class In, class Out>
void NIIRFilter<Tap>::Process(Out* destination, const In* source, int count, int scale) {
    const double multiplier = simd::ScaleMultiplier(scale);
    for (int i = 0; i < count; ++i) {
        const Tap input = static_cast<Tap>(source[i]), output = lags_[0].b * input + lags_[0].sum;
        for (std::size_t k = 1; k < lags_.size(); ++k)
            lags_[k - 1].sum = (lags_[k].b * input - lags_[k].a * output) + lags_[k].sum;
        destination[i] = ToSample<Out>(output, multiplier);
    }
    const auto isSpoilt = [](const Lag& lag) { return lag.sum - lag.sum != Tap(); };  // infinite or NaN
    if (std::ranges::any_of(lags_, isSpoilt)) Reset();
}

template <class Tap> void NIIRFilter<Tap>::Reset() {
    for (Lag& lag : lags_) lag.sum = Tap();
}

template <class Tap> template <class Out> Out NIIRFilter<Tap>::ToSample(auto output, double multiplier) {
    if constexpr (requires { output.re; }) {
        using Part = decltype(Out::re);
        return {ToSample<Part>(output.re, multiplier), ToSample<Part>(output.im, multiplier)};
    } else if constexpr (std::is_integral_v<Out>) {
        constexpr Out highest = std::numeric_limits<Out>::max();
        const double value = output * multiplier;
        return value < highest ? simd::ToInteger<Out>(value) : highest;  // the highest for a NaN, too
    } else {
        return static_cast<Out>(output);
    }
}
