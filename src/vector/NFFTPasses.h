#pragma once

#include <cstddef>

enum class NFFTDirection { Forward, Inverse };

/** The passes of a transform of 2^order complex points: one by fours, then one for each radix. */
struct NFFTPasses {
    /** From 4 to 26. */
    explicit NFFTPasses(int order);

    std::size_t points;
    int radices[12] = {};
};
