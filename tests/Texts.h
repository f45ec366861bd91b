#pragma once

#include <gtest/gtest.h>
#include <iostream>

#include "core/NException.h"
#include "core/NRect.h"
#include "core/NStringList.h"

// What the messages of failed tests show of texts, sizes and places.

inline void PrintTo(const NString& text, std::ostream* out) {
    *out << '"';
    for (int index = 0; index < text.Length(); ++index) {
        const char16_t unit = text[index];
        if (unit >= 0x20 && unit < 0x7F) *out << static_cast<char>(unit);
        if (unit < 0x20 || unit >= 0x7F) *out << "\\u" << std::hex << int{unit} << std::dec << ' ';
    }
    *out << '"';
}
inline void PrintTo(NPoint point, std::ostream* out) { *out << point.x << ", " << point.y; }
inline void PrintTo(NSize size, std::ostream* out) { *out << size.width << " x " << size.height; }
inline void PrintTo(const NRect& r, std::ostream* out) {
    *out << '{' << r.left << ", " << r.top << ", " << r.right << ", " << r.bottom << '}';
}

/** Shows the message of an NException that ends a test. Googletest calls it unknown. */
class NThrownMessages final : public testing::EmptyTestEventListener {
    void OnTestPartResult(const testing::TestPartResult&) override {
        try {
            if (const std::exception_ptr thrown = std::current_exception()) std::rethrow_exception(thrown);
        } catch (const NException& exception) {
            std::cout << testing::PrintToString(exception.Message()) << std::endl;
        } catch (...) {
        }
    }
};
inline const bool showsThrownMessages = [] {
    testing::UnitTest::GetInstance()->listeners().Append(new NThrownMessages);
    return true;
}();

/** The message of the NException that a piece of code throws, or what tells that it threw none. */
template <class Body> NString MessageOf(Body&& body) {
    try {
        body();
    } catch (const NException& exception) {
        return exception.Message();
    }
    return "(nothing was thrown)";
}
