#include "gui/draw/NAlphaMask.h"

#include <algorithm>
#include <array>

#include "core/NInvalidContents.h"
#include "streams/NStream.h"

NAlphaMask::NAlphaMask(const NBitmap& bitmap) : NPixelGrid(bitmap.GetSize()) {
    std::ranges::transform(bitmap.GetPixels(), GetPixels().begin(), &NColor::alpha);
}

static std::uint32_t ReadNumber(NStream& stream) {
    std::array<std::uint8_t, 4> bytes;
    stream.ReadExactly(bytes);
    return bytes[0] | bytes[1] << 8 | bytes[2] << 16 | std::uint32_t{bytes[3]} << 24;
}

static constexpr int side = 16;  // of the squares that a file consists of

/** The values of a square, which are written as one where they are all the same. */
static std::array<std::uint8_t, side * side> ReadSquare(NStream& stream) {
    enum State { Uniform, Separate };
    std::array<std::uint8_t, side * side> values;
    switch (ReadNumber(stream)) {
        case Uniform:
            values.fill(static_cast<std::uint8_t>(ReadNumber(stream)));
            return values;
        case Separate:
            stream.ReadExactly(values);
            return values;
        default:
            throw NInvalidContents("Invalid sector state.");
    }
}

NAlphaMask NAlphaMask::Read(NStream& stream) {
    const NSize size = {static_cast<int>(ReadNumber(stream)), static_cast<int>(ReadNumber(stream))};
    std::array<std::uint8_t, 12> known;  // the number of squares, which the size tells too, and nothing
    stream.ReadExactly(known);

    NAlphaMask mask(size);
    for (int top = 0; top < mask.GetHeight(); top += side) {
        const int bottom = std::min(top + side, mask.GetHeight());
        for (int left = 0; left < mask.GetWidth(); left += side) {
            const auto values = ReadSquare(stream);
            const int width = std::min(side, mask.GetWidth() - left);
            for (int y = top; y < bottom; ++y)
                std::copy_n(&values[side * (y - top)], width, mask.GetRow(y) + left);
        }
    }
    constexpr std::uint32_t terminator = 0x4B53414D;  // "MASK"
    if (ReadNumber(stream) != terminator) throw NInvalidContents("No alpha mask terminator found.");
    return mask;
}

std::vector<NRect> NAlphaMask::GetCoveredParts(std::uint8_t least) const {
    std::vector<NRect> parts;
    for (int y = 0; y < GetHeight(); ++y) {
        bool isInPart = false;
        for (int x = 0; x < GetWidth(); ++x) {
            const bool wasInPart = std::exchange(isInPart, GetRow(y)[x] >= least);
            if (isInPart && !wasInPart) parts.push_back({x, y, x, y});
            if (isInPart) parts.back().right = x;
        }
    }
    return parts;
}

NBitmap NAlphaMask::ToBitmap(NColor color) const {
    NBitmap bitmap(GetSize());
    std::ranges::transform(GetPixels(), bitmap.GetPixels().begin(),
                           [color](std::uint8_t covered) { return color.Faded(covered); });
    return bitmap;
}
