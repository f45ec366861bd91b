#pragma once

#include "core/NException.h"
#include "streams/NEncoding.h"
#include "streams/NStream.h"

/** Writes texts to a stream, in larger pieces. Flush it to hear of failures: the destructor keeps quiet.
 */
class NStreamWriter {
public:
    NStreamWriter(NStream& stream, const NEncoding::Codec& codec) : stream_(stream), codec_(codec) {}
    NStreamWriter(const NStreamWriter&) = delete;
    ~NStreamWriter() {
        NGuard("NStreamWriter::~NStreamWriter", [&] { Flush(); });
    }

    void Write(const NString& text) {
        codec_.Encode(text, bytes_);
        if (bytes_.size() >= 1024) Flush();
    }

    void WriteLine(const NString& text) {
        Write(text);
        Write("\n");
    }

    /** Writes what still waits. */
    void Flush() {
        const std::string waiting = std::exchange(bytes_, {});
        if (!waiting.empty()) stream_.Write(NBytesOf(waiting));
    }

private:
    NStream& stream_;
    const NEncoding::Codec& codec_;
    std::string bytes_;
};
