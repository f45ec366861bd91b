#pragma once

#include <ostream>

#include "core/NException.h"
#include "core/NStringList.h"

/** Shows texts in the messages of failed tests. */
inline void PrintTo(const NString& text, std::ostream* out) {
    *out << '"';
    for (int index = 0; index < text.Length(); ++index) {
        const char16_t unit = text[index];
        if (unit >= 0x20 && unit < 0x7F) *out << static_cast<char>(unit);
        if (unit < 0x20 || unit >= 0x7F) *out << "\\u" << std::hex << int{unit} << std::dec << ' ';
    }
    *out << '"';
}

/** The message of the NException that a piece of code throws, or what tells that it threw none. */
template <class Body> NString MessageOf(Body&& body) {
    try {
        body();
    } catch (const NException& exception) {
        return exception.Message();
    }
    return "(nothing was thrown)";
}
