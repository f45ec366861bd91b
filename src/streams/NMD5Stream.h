#pragma once

#include "streams/NHashStream.h"

/** Computes MD5 digests. They tell whether data is the same, and protect nothing. */
class NMD5Stream final : public NHashStream {
public:
    NMD5Stream() : NHashStream({0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476}) {}

    /** The digest of a text in ASCII. */
    static NString HashText(const NString& text);

private:
    void ProcessBlock(const Block& words, std::span<std::uint32_t> state) const override;
};
