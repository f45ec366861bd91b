#include "vector/fft/NFFTPasses.h"

#include "vector/VectorLevel.h"

/**
 * The radix of the pass that follows transforms of 2^done points. Processor levels choose differently, and so
 * their results differ in the last bits.
 */
static int NextRadix(int order, int done) {
    const int left = order - done;
    if (VectorLevel == NVectorLevel::SSSE3 || VectorLevel == NVectorLevel::SSE41)
        return left % 3 == 0 ? 8 : 4;

    const bool beginsWithEight = order == 7 || order == 10 || order == 11 || order == 13 || order == 14;
    const bool isPastFirst = done > 2 || (beginsWithEight && VectorLevel < NVectorLevel::AVX);
    return left == 3 || (left > 4 && isPastFirst) ? 8 : 4;
}

NFFTPasses::NFFTPasses(int order) : points(std::size_t{1} << order) {
    int* radix = radices;
    for (int done = 2; done < order; done += *radix++ == 4 ? 2 : 3) *radix = NextRadix(order, done);
}
