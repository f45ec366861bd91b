#pragma once

#include "vector/VectorLevel.h"
#include "vector/VectorStatus.h"

/** An element of an array that may begin at any byte. */
template <class T> struct [[gnu::packed]] NUnaligned { T value; };

template <class T> NUnaligned<T>* AtAnyByte(T* array) { return reinterpret_cast<NUnaligned<T>*>(array); }
template <class T> const NUnaligned<T>* AtAnyByte(const T* array) {
    return reinterpret_cast<const NUnaligned<T>*>(array);
}

/**
 * Runs a loop with AVX. The linker keeps one copy of a template for all processors, so what the loop calls is
 * built into this very function.
 */
template <class Loop> [[gnu::target("avx"), gnu::flatten, gnu::noinline]] auto RunLoopWide(Loop loop) {
    return loop();
}

/** Runs a loop with the widest registers of this process, which change nothing but its speed. */
template <class Loop> [[gnu::always_inline]] inline auto RunLoop(Loop loop) {
    return VectorLevel == NVectorLevel::AVX ? RunLoopWide(loop) : loop();
}

/** destination[i] = compute(sources[i]...), where the destination may be one of the sources. */
template <class Result, class Compute, class... Elements>
VectorStatus ComputeEach(Result* destination, int count, Compute compute, const Elements*... sources) {
    if (const VectorStatus wrong = CheckArguments(count, destination, sources...)) return wrong;
    RunLoop([=] {
#pragma GCC ivdep
        for (int i = 0; i < count; ++i)
            AtAnyByte(destination)[i].value = compute(AtAnyByte(sources)[i].value...);
    });
    return VectorSuccess;
}

inline constexpr int vectorLanes = 32;  // with fewer, g++ makes no vectors of such loops

/** Any kind of sum of all elements, in an order of its own. The start counts once for each lane. */
template <class T, class Combine> T Accumulate(const T* source, int count, T start, Combine combine) {
    return RunLoop([=] {
        T sums[vectorLanes];
        for (T& sum : sums) sum = start;
        int i = 0;
        for (; i + vectorLanes <= count; i += vectorLanes)
            for (int lane = 0; lane < vectorLanes; ++lane)
                sums[lane] = combine(AtAnyByte(source)[i + lane].value, sums[lane]);
        for (int lane = 0; i < count; ++i, ++lane)
            sums[lane] = combine(AtAnyByte(source)[i].value, sums[lane]);

#pragma GCC unroll 8
        for (int half = vectorLanes / 2; half > 0; half /= 2)
            for (int lane = 0; lane < half; ++lane) sums[lane] = combine(sums[half + lane], sums[lane]);
        return sums[0];
    });
}
