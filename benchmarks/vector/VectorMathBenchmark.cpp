#include <cmath>
#include <vector>
#include <volk/volk.h>

#include "benchmarks/Comparison.h"
#include "vector/VectorMath.h"

/** Peers as exact as we are: the standard functions and, for square roots only, VOLK. */
static void CompareExactMath(int size) {
    std::vector<float> x(size), to(size), cosines(size);
    const std::vector<float> tens(size, 10);
    for (int i = 0; i < size; ++i) x[i] = (i * 7919 % 1000 + 1) / 500.0f;
    const std::vector<double> doubles(x.begin(), x.end());
    std::vector<double> toDoubles(size);

    Compare(
        "NVectorSqrtFloat", size, "VOLK", [&] { NVectorSqrtFloat(to.data(), x.data(), size); },
        [&] { volk_32f_sqrt_32f(to.data(), x.data(), size); });

    const auto compare = [=, &to](const char* what, const char* peer, auto ours, auto theirs) {
        Compare(what, size, peer, ours, [&] {
            for (int i = 0; i < size; ++i) to[i] = theirs(i);
            Use(to[0]);
        });
    };
    compare(
        "NVectorLnFloat", "std::log", [&] { NVectorLnFloat(to.data(), x.data(), size); },
        [&](int i) { return std::log(x[i]); });
    compare(
        "NVectorLog10Float", "std::log10", [&] { NVectorLog10Float(to.data(), x.data(), size); },
        [&](int i) { return std::log10(x[i]); });
    compare(
        "NVectorExpFloat", "std::exp", [&] { NVectorExpFloat(to.data(), x.data(), size); },
        [&](int i) { return std::exp(x[i]); });
    compare(
        "NVectorPowFloat", "std::pow", [&] { NVectorPowFloat(to.data(), tens.data(), x.data(), size); },
        [&](int i) { return std::pow(tens[i], x[i]); });
    compare(
        "NVectorPowConstantFloat", "std::pow",
        [&] { NVectorPowConstantFloat(to.data(), x.data(), size, 1.7f); },
        [&](int i) { return std::pow(x[i], 1.7f); });
    compare(
        "NVectorSinCosFloat", "std::sin, cos",
        [&] { NVectorSinCosFloat(to.data(), cosines.data(), x.data(), size); },
        [&](int i) {
            cosines[i] = std::cos(x[i]);
            return std::sin(x[i]);
        });
    Compare(
        "NVectorLnDouble", size, "std::log", [&] { NVectorLnDouble(toDoubles.data(), doubles.data(), size); },
        [&] {
            for (int i = 0; i < size; ++i) toDoubles[i] = std::log(doubles[i]);
            Use(toDoubles[0]);
        });
}

/** VOLK's logarithms are off by up to 0.000009, by 14 % close to 1; its sines by 0.0000003. */
static void CompareFastMath(int size) {
    std::vector<float> x(size), to(size), cosines(size);
    for (int i = 0; i < size; ++i) x[i] = (i * 7919 % 1000 + 1) / 500.0f;
    Compare(
        "NVectorLnFloatFast", size, "VOLK, log2", [&] { NVectorLnFloatFast(to.data(), x.data(), size); },
        [&] { volk_32f_log2_32f(to.data(), x.data(), size); });
    Compare(
        "NVectorSinCosFloatFast", size, "VOLK, both",
        [&] { NVectorSinCosFloatFast(to.data(), cosines.data(), x.data(), size); },
        [&] {
            volk_32f_sin_32f(to.data(), x.data(), size);
            volk_32f_cos_32f(cosines.data(), x.data(), size);
        });
}

static const BenchmarkGroup math([] {
    for (const int size : {64, 512, 4096}) {
        CompareExactMath(size);
        CompareFastMath(size);
    }
});
