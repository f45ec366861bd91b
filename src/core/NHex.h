#pragma once

#include <cstdint>
#include <span>

#include "core/NException.h"
#include "core/NString.h"

inline constexpr char NHexDigits[] = "0123456789ABCDEF";

/** 0 to 15, or 16 for what is no hexadecimal digit. */
constexpr int NFindHexDigit(char16_t unit) {
    if (unit >= u'0' && unit <= u'9') return unit - u'0';
    const int letter = (unit | 0x20) - u'a';
    return letter >= 0 && letter < 6 ? letter + 10 : 16;
}

/** The value of a hexadecimal digit, capital or small. */
constexpr int NHexDigitValue(char16_t digit) {
    const int value = NFindHexDigit(digit);
    if (value > 15) throw NException("Invalid character to be converted to a number.");
    return value;
}

/** Two capital digits for each byte. */
inline NString NHexText(std::span<const std::uint8_t> bytes) {
    NStringBuilder text;
    for (const std::uint8_t byte : bytes)
        for (const int digit : {byte >> 4, byte & 15}) text.Add(NHexDigits[digit]);
    return text.Take();
}
