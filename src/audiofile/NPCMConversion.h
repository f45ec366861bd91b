#pragma once

#include <bit>

#include "audiofile/NAudioSampleData.h"
#include "streams/NStream.h"

/** How uncompressed samples lie in a file. The channels of a frame stand side by side. */
struct NPCMFormat {
    int channels = 1;
    int bits = 16;                                // 8, 16, 24 or 32 for each sample
    bool isFloat = false;                         // 32-bit floating-point samples
    std::endian byteOrder = std::endian::little;  // 8 bits are signed where this is big

    int FrameSize() const { return channels * (bits / 8); }
};

/** Adds samples to the end of a sound. Leaves out an incomplete last frame. */
void NConvertPCMToFloat(NAudioSampleData& sound, NBytes samples, const NPCMFormat& format);

/** Reads so many bytes of samples. Throws the problem when the stream does not have them. */
NAudioSampleData NReadPCM(NStream& stream, std::int64_t size, const NPCMFormat& format, double sampleRate,
                          const NString& problem);
