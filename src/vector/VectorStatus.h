#pragma once

/** What a vector operation answers: 0, an error below 0 (nothing was written), or a warning above 0. */
enum VectorStatus : int {
    VectorSuccess = 0,

    VectorBadLength = -6,
    VectorNullPointer = -8,

    VectorSingularity = 18,    // a logarithm of zero
    VectorOutsideDomain = 19,  // a root of a negative number, a negative power of zero, an infinite angle
    VectorUnknownProcessor = 21,
};

namespace simd {

/** What every operation tests first: its arrays, then their length. */
template <class... Elements> constexpr VectorStatus CheckArguments(int count, const Elements*... arrays) {
    if ((!arrays || ...)) return VectorNullPointer;
    return count < 1 ? VectorBadLength : VectorSuccess;
}

}  // namespace simd
