#include <vector>

#include "benchmarks/Comparison.h"
#include "vector/NBiquadFilter.h"

constexpr NBiquadTaps lowPass = {0.0039, 0.0078, 0.0039, 1, -1.8153, 0.8310};

/** The shortest way to write the filter: each sample waits for the one before it. */
[[gnu::noinline]] static void Recur(double (&history)[2], const std::vector<float>& source,
                                    std::vector<float>& destination) {
    auto [next, afterNext] = history;
    for (std::size_t i = 0; i < source.size(); ++i) {
        const double input = source[i], output = lowPass.b0 * input + next;
        next = lowPass.b1 * input + afterNext - lowPass.a1 * output;
        afterNext = lowPass.b2 * input - lowPass.a2 * output;
        destination[i] = static_cast<float>(output);
    }
    history[0] = next;
    history[1] = afterNext;
}

static BenchmarkGroup biquadFilter([] {
    for (const int size : {64, 512, 4096}) {
        std::vector<float> source(size), destination(size);
        for (int i = 0; i < size; ++i) source[i] = static_cast<float>(i * 7919 % 1000) / 1000 - 0.5f;
        NBiquadFilter filter;
        filter.SetTaps(lowPass);
        double history[2] = {};
        Compare(
            "NBiquadFilter", size, "recurrence",
            [&] { filter.Process(destination.data(), source.data(), size); },
            [&] { Recur(history, source, destination); });
    }
});
