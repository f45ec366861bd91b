/*
 * Mixes one block of sixteen words into the five-word RIPEMD-160 state. Both lines start from the
 * same old state and run independently through five rounds of sixteen steps, driven by the tables
 * here. Their results are then added crosswise to the old state, and all sums wrap at 32 bits.
 */
#include "streams/NRIPEMDStream.h"

#include <algorithm>
#include <bit>
#include <utility>

namespace {

constexpr int rounds = 5;

using State = std::array<std::uint32_t, 5>;
using WordOrder = std::array<std::uint8_t, 16>;

/** Each block runs through two parallel lines, which differ in these. */
struct Line {
    // Only the first round's order is stored; Run derives the later ones through nextWords.
    WordOrder firstOrder;
    std::uint32_t constants[rounds];
    int mixes[rounds];
};

constexpr Line left = {{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15},
                       {0, 0x5A827999, 0x6ED9EBA1, 0x8F1BBCDC, 0xA953FD4E},
                       {0, 1, 2, 3, 4}};
constexpr Line right = {{5, 14, 7, 0, 9, 2, 11, 4, 13, 6, 15, 8, 1, 10, 3, 12},
                        {0x50A28BE6, 0x5C4DD124, 0x6D703EF3, 0x7A6D76E9, 0},
                        {4, 3, 2, 1, 0}};

/** The permutation of the words from one round to the next. */
constexpr WordOrder nextWords = {7, 4, 13, 1, 10, 6, 15, 3, 12, 0, 9, 5, 2, 14, 11, 8};

/** Left rotations, by round and word. */
constexpr int rotations[rounds][16] = {{11, 14, 15, 12, 5, 8, 7, 9, 11, 13, 14, 15, 6, 7, 9, 8},
                                       {12, 13, 11, 15, 6, 9, 9, 7, 12, 15, 11, 13, 7, 8, 7, 7},
                                       {13, 15, 14, 11, 7, 7, 6, 8, 13, 14, 13, 12, 5, 5, 6, 9},
                                       {14, 11, 12, 14, 8, 6, 5, 5, 15, 12, 15, 14, 9, 9, 8, 6},
                                       {15, 12, 13, 13, 9, 5, 8, 6, 14, 11, 12, 11, 8, 6, 5, 5}};

std::uint32_t Mix(int mix, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    if (mix == 0) return b ^ c ^ d;
    if (mix == 1) return (b & c) | (~b & d);
    if (mix == 2) return (b | ~c) ^ d;
    return mix == 3 ? (b & d) | (c & ~d) : b ^ (c | ~d);
}

State Run(const Line& line, State state, std::span<const std::uint32_t> words) {
    auto& [a, b, c, d, e] = state;
    WordOrder order = line.firstOrder;
    for (int round = 0; round < rounds; ++round)
        for (std::uint8_t& word : order) {
            const std::uint32_t sum =
                a + Mix(line.mixes[round], b, c, d) + words[word] + line.constants[round];
            // From here on, a holds the old e, which the new b needs as its last summand. The
            // order matters: d must take c before c takes b.
            a = std::exchange(e, d);
            d = std::rotl(c, 10);
            c = std::exchange(b, std::rotl(sum, rotations[round][word]) + a);
            // Prepares the next round in place, after the rotation was looked up by the old word.
            // The right line begins with word 5, then with nextWords[5] = 6.
            word = nextWords[word];
        }
    return state;
}

}  // namespace

void NRIPEMDStream::ProcessBlock(const Block& words, std::span<std::uint32_t> state) const {
    // The loop below overwrites state while later sums still need the old words: state[4] adds
    // old[0], leftEnd[1] and rightEnd[2].
    State old;
    std::ranges::copy(state, old.begin());
    const State leftEnd = Run(left, old, words);
    const State rightEnd = Run(right, old, words);
    for (int index = 0; index < 5; ++index)
        state[index] = old[(index + 1) % 5] + leftEnd[(index + 2) % 5] + rightEnd[(index + 3) % 5];
}
