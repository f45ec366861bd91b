#pragma once

#include "streams/NStream.h"

/** Writes bytes into another stream as hexadecimal digits, two for each, and reads them back. */
class NHexaStream final : public NStream {
public:
    explicit NHexaStream(NStream& text) : text_(text) {}

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

    void Seek(std::int64_t offset, NSeekOrigin origin = NSeekOrigin::Start) override {
        text_.Seek(2 * offset, origin);
    }
    std::int64_t GetPosition() override { return text_.GetPosition() / 2; }
    std::int64_t GetSize() override { return text_.GetSize() / 2; }
    bool IsEnd() override { return text_.IsEnd(); }
    void Flush() override { text_.Flush(); }

private:
    NStream& text_;
};
