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

/** The file holds squares of 16 by 16 values, which are written as one where they are all the same. */
NAlphaMask NAlphaMask::Read(NStream& stream) {
    constexpr int side = 16;
    enum State { Uniform, Separate };

    const NSize size = {static_cast<int>(ReadNumber(stream)), static_cast<int>(ReadNumber(stream))};
    std::array<std::uint8_t, 12> known;  // the number of squares, which the size tells too, and nothing
    stream.ReadExactly(known);

    NAlphaMask mask(size);
    std::array<std::uint8_t, side * side> values;
    for (int top = 0; top < mask.GetHeight(); top += side) {
        for (int left = 0; left < mask.GetWidth(); left += side) {
            switch (ReadNumber(stream)) {
                case Uniform:
                    values.fill(static_cast<std::uint8_t>(ReadNumber(stream)));
                    break;
                case Separate:
                    stream.ReadExactly(values);
                    break;
                default:
                    throw NInvalidContents("Invalid sector state.");
            }
            const int width = std::min(side, mask.GetWidth() - left);
            for (int y = top; y < std::min(top + side, mask.GetHeight()); ++y)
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
