#pragma once

#include "streams/NStream.h"

/** Reads the next bytes of another stream, up to a number of them, and ends there. */
class NPartStream final : public NStream {
public:
    NPartStream(NStream& whole, std::int64_t size) : whole_(whole), left_(size) {}

    NWritableBytes Read(NWritableBytes buffer) override {
        const NWritableBytes piece = whole_.Read(buffer.first(std::min<std::int64_t>(buffer.size(), left_)));
        left_ -= static_cast<std::int64_t>(piece.size());
        return piece;
    }

private:
    NStream& whole_;
    std::int64_t left_;
};
