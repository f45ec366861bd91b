#pragma once

#include "vector/VectorStatus.h"

struct VectorBlockSize {
    int width, height;
};

// Blocks of pixels of 4 bytes. A step is the distance in bytes from one row to the next; below 0 it leads
// upwards.

/** The two blocks must not overlap. */
VectorStatus NVectorCopyPixelBlock(const void* source, int sourceStep, void* destination, int destinationStep,
                                   VectorBlockSize size);

/** Writes the 4 bytes of a value into every pixel. */
VectorStatus NVectorSetPixelBlock(const void* value, void* destination, int step, VectorBlockSize size);
