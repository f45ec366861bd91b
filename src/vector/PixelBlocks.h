#pragma once

#include <array>
#include <cstdint>

#include "vector/VectorLoop.h"

struct VectorBlockSize {
    int width, height;
};

// Blocks of pixels of 4 bytes. A step is the distance in bytes from one row to the next, and may be negative.

/** The two blocks must not overlap. */
VectorStatus NVectorCopyPixelBlock(void* destination, int destinationStep, const void* source, int sourceStep,
                                   VectorBlockSize size);

/** Writes the 4 bytes of a value into every pixel. */
VectorStatus NVectorSetPixelBlock(void* destination, int step, VectorBlockSize size, const void* value);

// Rows of pixels of any type. A mask has a byte for each pixel and selects those where it is not 0.

template <class Pixel>
VectorStatus NVectorSetRowMasked(Pixel* destination, const std::uint8_t* mask, int count, Pixel value) {
    return simd::ComputeEach(
        destination, count, [=](Pixel old, std::uint8_t selected) { return selected ? value : old; },
        destination, mask);
}

template <class Pixel>
VectorStatus NVectorCopyRowMasked(Pixel* destination, const Pixel* source, const std::uint8_t* mask,
                                  int count) {
    return simd::ComputeEach(
        destination, count,
        [](Pixel old, Pixel pixel, std::uint8_t selected) { return selected ? pixel : old; }, destination,
        source, mask);
}

/** Copies three of four channels. */
template <class Channel>
VectorStatus NVectorCopyRowFirstThree(std::array<Channel, 4>* destination,
                                      const std::array<Channel, 4>* source, int count) {
    using Pixel = std::array<Channel, 4>;
    return simd::ComputeEach(
        destination, count,
        [](Pixel old, Pixel pixel) {
            return Pixel{pixel[0], pixel[1], pixel[2], old[3]};
        },
        destination, source);
}

/** Writes bytes into one channel of pixels of 4 bytes. `destination` is that channel of the first one. */
inline void NVectorInsertChannelRow(std::uint8_t* destination, const std::uint8_t* source, int count) {
    for (int i = 0; i < count; ++i) destination[4 * i] = source[i];
}

inline void NVectorExtractChannelRow(std::uint8_t* destination, const std::uint8_t* source, int count) {
    for (int i = 0; i < count; ++i) destination[i] = source[4 * i];
}
