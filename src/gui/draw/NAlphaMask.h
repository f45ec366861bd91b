#pragma once

#include <cstdint>

#include "gui/draw/NBitmap.h"

class NStream;

/** How much of each pixel a shape covers, out of 255. Colours are painted through it. */
class NAlphaMask : public NPixelGrid<std::uint8_t> {
public:
    using NPixelGrid::NPixelGrid;

    /** Covers as much of each pixel as an image does. */
    explicit NAlphaMask(const NBitmap& bitmap);

    /** Reads a mask file, or throws. */
    static NAlphaMask Read(NStream& stream);

    /** The pixels that it covers at least so much, as pieces of rows. */
    std::vector<NRect> GetCoveredParts(std::uint8_t least) const;

    /** An image of the shape in one colour. */
    NBitmap ToBitmap(NColor color) const;
};
