#pragma once

#include <algorithm>

/** The most samples that are processed at once, in arrays on the stack. */
inline constexpr int NLongestPiece = 256;

/**
 * Cuts a block into pieces that fit into such arrays:
 *
 *     NForEachPiece(count, [&](int start, int size) {
 *         float powers[NLongestPiece];
 *         ...
 *     });
 */
template <class Process> void NForEachPiece(int count, Process process) {
    for (int start = 0; start < count; start += NLongestPiece)
        process(start, std::min(count - start, NLongestPiece));
}
