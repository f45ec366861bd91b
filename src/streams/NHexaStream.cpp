#include "streams/NHexaStream.h"

#include <array>

#include "core/NHex.h"

void NHexaStream::Write(NBytes bytes) { text_.WriteString(NHexText(bytes)); }

NWritableBytes NHexaStream::Read(NWritableBytes buffer) {
    std::array<std::uint8_t, 4096> digits;
    buffer = buffer.first(std::min(buffer.size(), digits.size() / 2));
    const std::size_t count = text_.ReadFully(NWritableBytes(digits).first(2 * buffer.size())).size() / 2;
    for (std::size_t index = 0; index < count; ++index)
        buffer[index] = static_cast<std::uint8_t>(NHexDigitValue(digits[2 * index]) << 4 |
                                                  NHexDigitValue(digits[2 * index + 1]));
    return buffer.first(count);
}
