#include "vector/NFFTPasses.h"

#include "vector/VectorLevel.h"

/** How many transforms of 2^done points the next pass joins. Levels differ, and so do their last bits. */
static int Radix(int order, int done) {
    const int left = order - done;
    if (VectorLevel == NVectorLevel::SSSE3 || VectorLevel == NVectorLevel::SSE41)
        return left % 3 == 0 ? 8 : 4;

    const bool beginsWithEight = order == 7 || order == 10 || order == 11 || order == 13 || order == 14;
    const bool isPastFirst = done > 2 || (beginsWithEight && VectorLevel < NVectorLevel::AVX);
    return left == 3 || (left > 4 && isPastFirst) ? 8 : 4;
}

NFFTPasses::NFFTPasses(int order) : points(std::size_t{1} << order) {
    int* radix = radices;
    for (int done = 2; done < order; done += *radix++ == 4 ? 2 : 3) *radix = Radix(order, done);
}
