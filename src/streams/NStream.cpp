/*
 * Builds the shared services of streams on a few virtual methods, which throw here unless a
 * subclass overrides them. Text, hex, copying and forward seeking go through Read and take an
 * empty result as the end of the data, while strings and padding go through Write. A read may
 * return less than asked for, so the loops go on until the data ends or they have enough.
 */
#include "streams/NStream.h"

#include <array>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NHex.h"
#include "streams/NEncoding.h"

namespace {

template <std::size_t size>
NWritableBytes FirstOf(std::array<std::uint8_t, size>& buffer, std::int64_t count) {
    return NWritableBytes(buffer).first(std::min<std::size_t>(size, count));
}

}  // namespace

void NStream::Write(NBytes) { ThrowNotImplemented("write to stream"); }

NWritableBytes NStream::Read(NWritableBytes) { ThrowNotImplemented("read from stream"); }

void NStream::Seek(std::int64_t offset, NSeekOrigin origin) {
    if (origin == NSeekOrigin::End) offset += GetSize();
    // Turns the target into a distance from here, so a seek from Current needs no GetPosition.
    // From position 100 to 2600, the loop skips 1024, 1024 and 452 bytes.
    if (origin != NSeekOrigin::Current) offset -= GetPosition();
    if (offset < 0) ThrowNotImplemented("backward seek in a stream");

    std::array<std::uint8_t, 1024> skipped;
    while (offset > 0) {
        const NBytes piece = Read(FirstOf(skipped, offset));
        // Running out of data is no error: the stream just stays at its end.
        if (piece.empty()) return;
        offset -= piece.size();
    }
}

std::int64_t NStream::GetPosition() { ThrowNotImplemented("get stream position"); }

std::int64_t NStream::GetSize() { ThrowNotImplemented("stream size detection"); }

bool NStream::IsEnd() { ThrowNotImplemented("end of stream test"); }

void NStream::Flush() { ThrowNotImplemented("flush stream"); }

void NStream::Truncate() { ThrowNotImplemented("truncate stream"); }

NStream& NStream::GetSubstream() { ThrowNotImplemented("return substream"); }

NWritableBytes NStream::ReadFully(NWritableBytes buffer) {
    std::size_t count = 0;
    while (count < buffer.size()) {
        const NBytes piece = Read(buffer.subspan(count));
        if (piece.empty()) break;
        count += piece.size();
    }
    return buffer.first(count);
}

void NStream::ReadExactly(NWritableBytes buffer) {
    if (ReadFully(buffer).size() < buffer.size()) ThrowReadError();
}

bool NStream::ReadTextLine(NString& line) {
    std::string text;
    bool isComplete = false;
    std::uint8_t byte;
    // Reads single bytes, so that nothing after the line is consumed.
    while (!isComplete && !Read({&byte, 1}).empty()) {
        isComplete = byte == '\n' || byte == 0;
        if (!isComplete && byte != '\r') text += static_cast<char>(byte);
    }
    line = NFromUTF8(text);
    // An unterminated last line counts unless it is empty: "a\n\nb" gives "a", "", "b", then
    // false.
    return isComplete || !line.IsEmpty();
}

NString NStream::LoadLine() {
    NString line;
    if (!ReadTextLine(line)) throw NException("Could not read a line from the stream.", 256);
    return line;
}

NString NStream::ReadAllText() {
    std::string text;
    std::array<std::uint8_t, 4096> buffer;
    for (NBytes piece = Read(buffer); !piece.empty(); piece = Read(buffer))
        for (const std::uint8_t byte : piece) {
            // A zero byte ends a line here too, as in ReadTextLine.
            if (byte == 0) text += '\n';
            if (byte >= ' ' || byte == '\n' || byte == '\t') text += static_cast<char>(byte);
        }
    // Decoded only now, because a UTF-8 character may lie across two pieces.
    return NFromUTF8(text);
}

NString NStream::ReadAllHex() {
    NString text;
    std::array<std::uint8_t, 4096> buffer;
    for (NBytes piece = Read(buffer); !piece.empty(); piece = Read(buffer)) text += NHexText(piece);
    return text;
}

void NStream::CopyTo(NStream& target) {
    std::array<std::uint8_t, 4096> buffer;
    for (NBytes piece = Read(buffer); !piece.empty(); piece = Read(buffer)) target.Write(piece);
}

void NStream::WriteString(const NString& text) { Write(NBytesOf(NToUTF8(text))); }

void NStream::WriteLine(const NString& text) { WriteString(text + "\n"); }

void NStream::WritePadding(std::int64_t zeros) {
    std::array<std::uint8_t, 1024> padding{};
    // 1500 zeros go out as 1024 and 476; the count then falls to -548, which ends the loop.
    for (; zeros > 0; zeros -= padding.size()) Write(FirstOf(padding, zeros));
}

void NStream::ThrowReadError() { throw NException("Could not read the required data from the stream.", 256); }

void NStream::ThrowNotImplemented(const NString& service) {
    throw NException(NFormatText("Service \"{0}\" is not implemented.", service), 1);
}
