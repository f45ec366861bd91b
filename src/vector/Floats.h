#pragma once

#include <cmath>
#include <cstring>

#include "vector/VectorLoop.h"

namespace simd {

template <int Lanes> struct FloatVector { typedef float Type __attribute__((vector_size(4 * Lanes))); };

/** A register of 4 or 8 floats. */
template <int Lanes> using Floats = typename FloatVector<Lanes>::Type;

/** How many floats a register of this processor holds. */
inline int RegisterLanes() { return VectorLevel == NVectorLevel::AVX ? 8 : 4; }

/** Runs kernel<4>() or kernel<8>(). */
template <class Kernel> auto RunWithLanes(int lanes, const Kernel& kernel) {
    return lanes == 8 ? RunLoopWithAVX([&kernel] { return kernel.template operator()<8>(); })
                      : kernel.template operator()<4>();
}

template <int Lanes> Floats<Lanes> Read(const float* source) {
    Floats<Lanes> values;
    std::memcpy(&values, source, sizeof values);
    return values;
}

template <class Values> void Write(float* destination, Values values) {
    std::memcpy(destination, &values, sizeof values);
}

template <class Values> Values SquareRoots(Values values) {
    for (std::size_t lane = 0; lane < sizeof values / sizeof values[0]; ++lane)
        values[lane] = std::sqrt(values[lane]);
    return values;
}

/** a0 a1 a2 a3, b0 b1 b2 b3 -> a0 b0 a1 b1, a2 b2 a3 b3 */
inline void Interleave(Floats<4>& a, Floats<4>& b) {
    const Floats<4> low = __builtin_shufflevector(a, b, 0, 4, 1, 5);
    b = __builtin_shufflevector(a, b, 2, 6, 3, 7);
    a = low;
}
inline void Interleave(Floats<8>& a, Floats<8>& b) {
    const Floats<8> low = __builtin_shufflevector(a, b, 0, 8, 1, 9, 2, 10, 3, 11);
    b = __builtin_shufflevector(a, b, 4, 12, 5, 13, 6, 14, 7, 15);
    a = low;
}

/** Exchanges the high half of `a` with the low half of `b`. */
inline void ExchangeHalves(Floats<8>& a, Floats<8>& b) {
    const Floats<8> low = __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11);
    b = __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15);
    a = low;
}

/** a0 b0 a1 b1, a2 b2 a3 b3 -> a0 a1 a2 a3, b0 b1 b2 b3 */
inline void Deinterleave(Floats<4>& a, Floats<4>& b) {
    const Floats<4> evens = __builtin_shufflevector(a, b, 0, 2, 4, 6);
    b = __builtin_shufflevector(a, b, 1, 3, 5, 7);
    a = evens;
}
inline void Deinterleave(Floats<8>& a, Floats<8>& b) {
    ExchangeHalves(a, b);
    const Floats<8> evens = __builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14);
    b = __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15);
    a = evens;
}

inline void Reverse(Floats<4>& a) { a = __builtin_shufflevector(a, a, 3, 2, 1, 0); }
inline void Reverse(Floats<8>& a) { a = __builtin_shufflevector(a, a, 7, 6, 5, 4, 3, 2, 1, 0); }

}  // namespace simd
