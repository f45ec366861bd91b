#pragma once

#include <cstdint>
#include <span>

#include "core/NException.h"
#include "core/NString.h"

/** The value of a hexadecimal digit, capital or small. */
constexpr int NHexDigitValue(char16_t digit) {
    if (digit >= u'0' && digit <= u'9') return digit - u'0';
    const int letter = (digit | 0x20) - u'a';
    if (letter < 0 || letter > 5) throw NException("Invalid character to be converted to a number.");
    return letter + 10;
}

/** Two capital digits for each byte. */
inline NString NHexText(std::span<const std::uint8_t> bytes) {
    NString text;
    NStringBuilder builder(text);
    for (const std::uint8_t byte : bytes)
        for (const int digit : {byte >> 4, byte & 15}) builder.Add("0123456789ABCDEF"[digit]);
    builder.Flush();
    return text;
}
