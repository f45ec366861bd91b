#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "gui/draw/NBitmap.h"

class NStream;

/** How much of each pixel a shape covers, out of 255. Colours are painted through it. */
class NAlphaMask {
public:
    NAlphaMask() = default;
    /** Covers nothing yet. */
    explicit NAlphaMask(NSize size);

    /** Reads a mask file, or throws. */
    static NAlphaMask Read(NStream& stream);

    NSize GetSize() const { return size_; }
    bool IsEmpty() const { return size_.IsEmpty(); }

    std::uint8_t* GetRow(int y) { return values_.data() + std::ptrdiff_t{size_.width} * y; }
    const std::uint8_t* GetRow(int y) const { return values_.data() + std::ptrdiff_t{size_.width} * y; }

    /** An image of the shape in one colour. */
    NBitmap ToBitmap(NColor color) const;

private:
    std::vector<std::uint8_t> values_;
    NSize size_;
};
