#pragma once

#include "core/NException.h"
#include "streams/NEncoding.h"
#include "streams/NStream.h"

/** Writes texts to a stream through a buffer. Call Flush at the end: the destructor hides failures. */
class NStreamWriter {
public:
    NStreamWriter(NStream& stream, const NEncoding::Codec& codec) : stream_(stream), codec_(codec) {}
    NStreamWriter(const NStreamWriter&) = delete;
    ~NStreamWriter() {
        NGuard([&] { Flush(); });
    }

    void Write(const NString& text) {
        codec_.Encode(text, bytes_);
        if (bytes_.size() >= 1024) Flush();
    }

    void WriteLine(const NString& text) {
        Write(text);
        Write("\n");
    }

    /** Writes what the buffer holds. */
    void Flush() {
        if (!bytes_.empty()) stream_.Write(NBytesOf(bytes_));
        bytes_.clear();
    }

private:
    NStream& stream_;
    const NEncoding::Codec& codec_;
    std::string bytes_;
};
