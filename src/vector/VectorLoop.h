#pragma once

#include "vector/VectorLevel.h"
#include "vector/VectorStatus.h"

// What array operations are written with.

namespace simd {

/** An element of an array that need not be aligned. */
template <class T> struct [[gnu::packed]] Unaligned { T value; };

template <class T> Unaligned<T>* AsUnaligned(T* array) { return reinterpret_cast<Unaligned<T>*>(array); }
template <class T> const Unaligned<T>* AsUnaligned(const T* array) {
    return reinterpret_cast<const Unaligned<T>*>(array);
}

/**
 * Runs a loop that is compiled for AVX. All that it calls is inlined: the linker keeps one copy of each
 * template, and one that was compiled for AVX would crash older processors.
 */
template <class Loop> [[gnu::target("avx"), gnu::flatten, gnu::noinline]] auto RunLoopWithAVX(Loop loop) {
    return loop();
}

/** Runs a loop with the widest registers of the processor. The results are the same with all of them. */
template <class Loop> [[gnu::always_inline]] inline auto RunLoop(Loop loop) {
    return VectorLevel == NVectorLevel::AVX ? RunLoopWithAVX(loop) : loop();
}

/** destination[i] = compute(sources[i]...), where the destination may be one of the sources. */
template <class Result, class Compute, class... Elements>
VectorStatus ComputeEach(Result* destination, int count, Compute compute, const Elements*... sources) {
    if (const VectorStatus wrong = CheckArguments(count, destination, sources...)) return wrong;
    RunLoop([=] {
#pragma GCC ivdep
        for (int i = 0; i < count; ++i)
            AsUnaligned(destination)[i].value = compute(AsUnaligned(sources)[i].value...);
    });
    return VectorSuccess;
}

inline constexpr int partialSums = 32;  // with fewer, g++ does not vectorise such loops

/** Combines all elements into one, such as their sum or maximum. `start` goes into each partial sum. */
template <class Element, class Sum, class Combine>
Sum Accumulate(const Element* source, int count, Sum start, Combine combine) {
    return RunLoop([=] {
        Sum sums[partialSums];
        for (Sum& sum : sums) sum = start;
        int i = 0;
        for (; i + partialSums <= count; i += partialSums)
            for (int k = 0; k < partialSums; ++k)
                sums[k] = combine(AsUnaligned(source)[i + k].value, sums[k]);
        for (int k = 0; i < count; ++i, ++k) sums[k] = combine(AsUnaligned(source)[i].value, sums[k]);

#pragma GCC unroll 8
        for (int half = partialSums / 2; half > 0; half /= 2)
            for (int k = 0; k < half; ++k) sums[k] = combine(sums[half + k], sums[k]);
        return sums[0];
    });
}

}  // namespace simd
