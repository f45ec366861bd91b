#pragma once

/** What a vector operation answers: 0, an error below 0 (nothing was written), or a warning above 0. */
enum VectorStatus : int {
    VectorSuccess = 0,

    VectorBadMode = -5,
    VectorBadLength = -6,
    VectorNullPointer = -8,
    VectorOutOfMemory = -9,
    VectorZeroDivisor = -10,
    VectorBadTransformOrder = -15,
    VectorBadTransformFlag = -16,
    VectorWrongKind = -17,
    VectorBadFilterOrder = -25,

    VectorSingularity = 18,    // a logarithm of zero, a negative power of zero
    VectorOutsideDomain = 19,  // a logarithm or root of a negative number, the sine of an infinite one
    VectorOtherVendor = 20,
    VectorUnknownProcessor = 21,
    VectorNoIdentification = 36,
};

/** What every operation tests first: its arrays, then their length. */
template <class... Elements> constexpr VectorStatus CheckArguments(int count, const Elements*... arrays) {
    if (((arrays == nullptr) || ...)) return VectorNullPointer;
    return count < 1 ? VectorBadLength : VectorSuccess;
}
