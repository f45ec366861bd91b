#pragma once

#include <cstddef>

enum class NFFTDirection { Forward, Inverse };

/**
 * How a transform of 2^order complex points is computed: a first pass of radix 4, then one for each of
 * `radices`.
 */
struct NFFTPasses {
    /** Takes orders from 4 to 26. */
    explicit NFFTPasses(int order);

    std::size_t points;
    int radices[12] = {};
};
