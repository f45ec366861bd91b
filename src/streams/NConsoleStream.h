#pragma once

#include <cstdio>

#include "streams/NStream.h"

/** Reads the standard input and writes to the standard output of the process. */
class NConsoleStream final : public NStream {
public:
    void Write(NBytes bytes) override { std::fwrite(bytes.data(), 1, bytes.size(), stdout); }
    NWritableBytes Read(NWritableBytes buffer) override {
        return buffer.first(std::fread(buffer.data(), 1, buffer.size(), stdin));
    }
    void Flush() override { std::fflush(stdout); }
};
