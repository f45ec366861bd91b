/*
 * Gives NHashStream the five starting words and the block step that make it RIPEMD-160.
 */
#pragma once

#include "streams/NHashStream.h"

/** Computes RIPEMD-160 digests. */
class NRIPEMDStream final : public NHashStream {
public:
    NRIPEMDStream() : NHashStream({0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0}) {}

private:
    void ProcessBlock(const Block& words, std::span<std::uint32_t> state) const override;
};
