#include <cmath>
#include <vector>
#include <volk/volk.h>

#include "benchmarks/Comparison.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorArrays.h"
#include "vector/VectorComplex.h"
#include "vector/VectorConversions.h"
#include "vector/VectorReductions.h"

static void CompareArrays(int size) {
    std::vector<float> a, b, to(size);
    for (int i = 0; i < size; ++i) {
        a.push_back(std::sin(i * 3.0f / size));  // largest in the middle
        b.push_back(std::cos(i * 0.7f));
    }
    float value;
    int index;
    unsigned theirIndex;
    const auto compare = [=](const char* what, auto ours, auto theirs) {
        Compare(what, size, "VOLK", ours, theirs);
    };

    compare(
        "NVectorAddFloat", [&] { NVectorAddFloat(to.data(), a.data(), b.data(), size); },
        [&] { volk_32f_x2_add_32f(to.data(), a.data(), b.data(), size); });
    compare(
        "NVectorSubtractFloat", [&] { NVectorSubtractFloat(to.data(), a.data(), b.data(), size); },
        [&] { volk_32f_x2_subtract_32f(to.data(), a.data(), b.data(), size); });
    compare(
        "NMultiplyFloats", [&] { NMultiplyFloats(to.data(), a.data(), b.data(), size); },
        [&] { volk_32f_x2_multiply_32f(to.data(), a.data(), b.data(), size); });
    compare(
        "NVectorAddConstantFloat", [&] { NVectorAddConstantFloat(to.data(), a.data(), size, 0.9f); },
        [&] { volk_32f_s32f_add_32f(to.data(), a.data(), 0.9f, size); });
    compare(
        "NVectorMultiplyConstantFloat",
        [&] { NVectorMultiplyConstantFloat(to.data(), a.data(), size, 0.9f); },
        [&] { volk_32f_s32f_multiply_32f(to.data(), a.data(), 0.9f, size); });
    compare(
        "NVectorMaxIndexFloat", [&] { NVectorMaxIndexFloat(&value, &index, a.data(), size); },
        [&] { volk_32f_index_max_32u(&theirIndex, a.data(), size); });
    compare(
        "NVectorDotProductFloat", [&] { NVectorDotProductFloat(&value, a.data(), b.data(), size); },
        [&] { volk_32f_x2_dot_prod_32f(&value, a.data(), b.data(), size); });
    compare(
        "NSumFloats", [&] { Use(NSumFloats(a.data(), size)); },
        [&] { volk_32f_accumulator_s32f(&value, a.data(), size); });
}

static void CompareComplexNumbers(int size) {
    std::vector<lv_32fc_t> a, b, to(size);
    for (int i = 0; i < size; ++i) {
        a.emplace_back(std::sin(i * 0.3f), std::cos(i * 0.7f));
        b.emplace_back(std::cos(i * 0.9f), std::sin(i * 0.8f));
    }
    const auto floats = [](std::vector<lv_32fc_t>& numbers) {
        return reinterpret_cast<float*>(numbers.data());
    };
    const auto compare = [=](const char* what, auto ours, auto theirs) {
        Compare(what, size, "VOLK", ours, theirs);
    };

    compare(
        "NVectorMultiplyComplex", [&] { NVectorMultiplyComplex(floats(to), floats(a), floats(b), size); },
        [&] { volk_32fc_x2_multiply_32fc(to.data(), a.data(), b.data(), size); });
    compare(
        "NVectorMagnitudeComplex", [&] { NVectorMagnitudeComplex(floats(to), floats(a), size); },
        [&] { volk_32fc_magnitude_32f(floats(to), a.data(), size); });
    compare(
        "NVectorPhaseComplex", [&] { NVectorPhaseComplex(floats(to), floats(a), size); },
        [&] { volk_32fc_s32f_atan2_32f(floats(to), a.data(), 1, size); });
}

static void CompareConversions(int size) {
    const std::vector<std::int16_t> shorts(size, 77);
    const std::vector<std::int32_t> ints(size, 77777);
    std::vector<float> to(size);
    Compare(
        "NVectorConvertInt16ToFloat", size, "VOLK",
        [&] { NVectorConvertInt16ToFloat(to.data(), shorts.data(), size); },
        [&] { volk_16i_s32f_convert_32f(to.data(), shorts.data(), 1, size); });
    Compare(
        "NVectorConvertInt32ToFloat", size, "VOLK",
        [&] { NVectorConvertInt32ToFloat(to.data(), ints.data(), size); },
        [&] { volk_32i_s32f_convert_32f(to.data(), ints.data(), 1, size); });
}

static const BenchmarkGroup arrays([] {
    for (const int size : {64, 512, 4096}) {
        CompareArrays(size);
        CompareComplexNumbers(size);
        CompareConversions(size);
    }
});
