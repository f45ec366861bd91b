#include "streams/NMD5Stream.h"

#include <bit>
#include <cmath>

#include "streams/NEncoding.h"

namespace {

constexpr int rotations[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

constexpr auto sines = [] {
    std::array<std::uint32_t, 64> values{};
    for (std::size_t step = 0; step < values.size(); ++step)
        values[step] = static_cast<std::uint32_t>(0x1p32 * std::abs(std::sin(step + 1.0)));
    return values;
}();

std::uint32_t Mix(int round, std::uint32_t b, std::uint32_t c, std::uint32_t d) {
    if (round == 0) return (b & c) | (~b & d);
    if (round == 1) return (b & d) | (c & ~d);
    return round == 2 ? b ^ c ^ d : c ^ (b | ~d);
}

int WordOf(int round, int step) {
    constexpr int strides[] = {1, 5, 3, 7};
    constexpr int starts[] = {0, 1, 5, 0};
    return (strides[round] * step + starts[round]) % 16;
}

}  // namespace

void NMD5Stream::ProcessBlock(const Block& words, std::span<std::uint32_t> state) const {
    std::uint32_t a = state[0], b = state[1], c = state[2], d = state[3];
    for (int step = 0; step < 64; ++step) {
        const int round = step / 16;
        const std::uint32_t sum = a + Mix(round, b, c, d) + sines[step] + words[WordOf(round, step)];
        a = d;
        d = c;
        c = b;
        b += std::rotl(sum, rotations[round][step % 4]);
    }
    state[0] += a;
    state[1] += b;
    state[2] += c;
    state[3] += d;
}

NString NMD5Stream::HashText(const NString& text) {
    NMD5Stream stream;
    stream.Write(NBytesOf(NToASCII(text)));
    stream.Finish();
    return stream.GetDigestHex();
}
