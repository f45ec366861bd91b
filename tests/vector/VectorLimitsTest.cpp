#include <cstdint>

#include "tests/vector/ElementwiseOperation.h"
#include "tests/vector/HostFloatEnvironments.h"
#include "vector/VectorLimits.h"

static const ElementwiseOperation<float> floatOperations[] = {
    {"at least -4", -4,
     [](auto data, auto, auto, int n) { return NVectorThresholdFloatInPlace(data, n, -4); }},
};
static const ElementwiseOperation<double> doubleOperations[] = {
    {"at least -4", -4,
     [](auto data, auto, auto, int n) { return NVectorLimitBelowDoubleInPlace(data, n, -4); }},
    {"at most -8", -8,
     [](auto data, auto, auto, int n) { return NVectorLimitAboveDoubleInPlace(data, n, -8); }},
};

TEST(VectorLimits, TreatEachElementAlone) {
    Check(floatOperations);
    Check(doubleOperations);
}

TEST(VectorLimits, NaNStaysOnlyOnTheOldestProcessors) {
    for (const NVectorLevel level : VectorLevels()) {
        const ScopedVectorLevel scope(level);
        std::vector<float> data(9, NAN);
        NVectorThresholdFloatInPlace(data.data(), 9, 1e-20f);
        for (const float value : data) EXPECT_EQ(std::isnan(value), level == NVectorLevel::SSE2);
    }
}

TEST(VectorLimits, RaiseToSubnormalLevelsUnderAnyHost) {
    for (const NVectorLevel level : VectorLevels())
        for (const unsigned bits : hostFloatEnvironments) {
            std::vector<float> data(19);
            {
                const ScopedVectorLevel scope(level);
                const ScopedHostFloats host(bits);
                NVectorThresholdFloatInPlace(data.data(), 19, 1e-40f);
            }
            EXPECT_EQ(data, std::vector<float>(19, 1e-40f));
        }
}

template <class T> using Limit = VectorStatus (*)(T* destination, const T* source, int count);

template <class T> struct LimitCase {
    const char* name;
    Limit<T> limit;
    std::vector<T> source, result;
};

template <class T> static void Check(const std::vector<LimitCase<T>>& cases) {
    for (const auto& [name, limit, source, result] : cases) {
        std::vector<T> destination(source.size());
        EXPECT_EQ(limit(destination.data(), source.data(), source.size()), VectorSuccess);
        EXPECT_EQ(destination, result) << name;
    }
}

TEST(VectorLimits, LimitNumbersOfAnyType) {
    Check<std::int16_t>({
        {"below",
         [](auto to, auto from, int n) { return NVectorLimitBelow<std::int16_t>(to, from, n, -3); },
         {-4, -3, 5},
         {-3, -3, 5}},
        {"above",
         [](auto to, auto from, int n) { return NVectorLimitAbove<std::int16_t>(to, from, n, 3); },
         {-4, 3, 5},
         {-4, 3, 3}},
        {"replace below",
         [](auto to, auto from, int n) { return NVectorReplaceBelow<std::int16_t>(to, from, n, 3, 9); },
         {2, 3, 4},
         {9, 3, 4}},
        {"replace above",
         [](auto to, auto from, int n) { return NVectorReplaceAbove<std::int16_t>(to, from, n, 3, 9); },
         {2, 3, 4},
         {2, 3, 9}},
        {"magnitude above",
         [](auto to, auto from, int n) { return NVectorLimitMagnitudeAbove<std::int16_t>(to, from, n, 100); },
         {-32768, -7, 101},
         {-100, -7, 100}},
        {"magnitude below",
         [](auto to, auto from, int n) { return NVectorLimitMagnitudeBelow<std::int16_t>(to, from, n, 100); },
         {0, -1, 50, -32768},
         {100, -100, 100, -32768}},
    });
    Check<float>({
        {"replace outside",
         [](auto to, auto from, int n) { return NVectorReplaceOutside<float>(to, from, n, 0, -9, 1, 9); },
         {-1, 0, 1, 2, NAN},
         {-9, 0, 1, 9, -9}},
        {"magnitude above",
         [](auto to, auto from, int n) { return NVectorLimitMagnitudeAbove<float>(to, from, n, 2); },
         {-5, 1.5, NAN},
         {-2, 1.5, 2}},
        {"magnitude below",
         [](auto to, auto from, int n) { return NVectorLimitMagnitudeBelow<float>(to, from, n, 2); },
         {0.5, -0.5, -0.0f, 3, -NAN},
         {2, -2, -2, 3, -2}},
    });
}

template <class T> static std::vector<T> Parts(const std::vector<NComplex<T>>& numbers) {
    std::vector<T> parts;
    for (const auto z : numbers) parts.insert(parts.end(), {z.re, z.im});
    return parts;
}

TEST(VectorLimits, LimitComplexNumbersByTheirMagnitude) {
    std::vector<NComplex<std::int16_t>> shorts = {{3, 4}, {0, 0}, {30, 40}};
    NVectorLimitMagnitudeBelow<std::int16_t>(shorts.data(), shorts.data(), 3, 10);
    EXPECT_EQ(Parts(shorts), (std::vector<std::int16_t>{6, 8, 10, 0, 30, 40}));
    NVectorLimitMagnitudeAbove<std::int16_t>(shorts.data(), shorts.data(), 3, 10);
    EXPECT_EQ(Parts(shorts), (std::vector<std::int16_t>{6, 8, 10, 0, 6, 8}));

    NComplex<std::int32_t> longest = {INT32_MIN, 0};
    NVectorLimitMagnitudeAbove<std::int32_t>(&longest, &longest, 1, 10);
    EXPECT_EQ(longest.re, -10);

    std::vector<NComplex<double>> doubles = {{3, 4}, {0.25, 0.5}, {30, 40}};
    NVectorReplaceBelow<double>(doubles.data(), doubles.data(), 3, 5, {1, 2});
    NVectorReplaceAbove<double>(doubles.data(), doubles.data(), 3, 5, {3, 4});
    EXPECT_EQ(Parts(doubles), (std::vector<double>{3, 4, 1, 2, 3, 4}));
    NVectorLimitMagnitudeAbove<double>(doubles.data(), doubles.data(), 1, 2.5);
    EXPECT_EQ(Parts(doubles), (std::vector<double>{1.5, 2, 1, 2, 3, 4}));
}
