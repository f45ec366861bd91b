#pragma once

/** What the processor can do, from the least that every 64-bit one can. */
enum class NVectorLevel { SSE2, SSE3, SSSE3, SSE41, AVX };

/** The level of this process, found when the library loads. Only tests set it. */
extern NVectorLevel VectorLevel;

/** Calls `kernel.operator()<level>()` for the level of this process. */
template <class Kernel> auto AtVectorLevel(Kernel&& kernel) {
    switch (VectorLevel) {
        case NVectorLevel::AVX:
            return kernel.template operator()<NVectorLevel::AVX>();
        case NVectorLevel::SSE41:
            return kernel.template operator()<NVectorLevel::SSE41>();
        case NVectorLevel::SSSE3:
            return kernel.template operator()<NVectorLevel::SSSE3>();
        case NVectorLevel::SSE3:
            return kernel.template operator()<NVectorLevel::SSE3>();
        case NVectorLevel::SSE2:
            break;
    }
    return kernel.template operator()<NVectorLevel::SSE2>();
}
