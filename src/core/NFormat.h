#pragma once

#include <concepts>
#include <memory>
#include <vector>

#include "core/NString.h"

/**
 * What stands between the braces of a format: the number of an argument, and how it shows a number.
 *
 *     {0;.2}   3.14   decimals, else 4
 *     {0;+.2}  +3.14  a plus before what is above 0
 *     {0;04}   0042   the fewest digits of a whole number, filled up with 0 or blanks
 *     {0x;02}  2A     hexadecimal
 */
struct NPlaceholder {
    /** Reads from behind the opening brace and leaves `position` behind the closing one. */
    static NPlaceholder Read(const NString& format, int& position);

    int number = 0;
    bool isHexadecimal = false;
    bool showsPlus = false;
    int width = 0;
    char fill = ' ';
    int decimals = 4;
};

/**
 * Builds a text from a format with numbered placeholders, which take the arguments in the order of their
 * numbers. A number that stands there twice is filled in its last place only. Doubled braces stand for single
 * ones. Copies fill one common text.
 */
class NFormat {
public:
    explicit NFormat(const NString& format);

    NFormat& operator<<(const NString& text);
    NFormat& operator<<(const char* text) { return *this << NString::Borrow(text); }
    NFormat& operator<<(char character) { return *this << NString(character); }
    NFormat& operator<<(char16_t character) { return *this << NString(character); }
    NFormat& operator<<(double value);
    NFormat& operator<<(std::integral auto value) {
        if constexpr (std::is_signed_v<decltype(value)>) return InsertInteger(value);
        return InsertUnsigned(value);
    }

    const NString& ToString() const { return text_->result; }

private:
    struct Slot : NPlaceholder {
        int position;
    };
    struct Text {
        NString result;
        std::vector<Slot> slots;  // in the order in which they stand in the text
        int next = 0;             // the number of the placeholder that is filled next
    };

    void AddSlot(const NPlaceholder& placeholder, int position);
    NFormat& InsertInteger(std::int64_t value);
    NFormat& InsertUnsigned(std::uint64_t value);
    NPlaceholder Next() const;

    std::shared_ptr<Text> text_ = std::make_shared<Text>();
};

/** `NFormatText("{0} of {1}", 3, 10)` gives "3 of 10". */
template <class... Arguments> NString NFormatText(const NString& format, const Arguments&... arguments) {
    NFormat text(format);
    (text << ... << arguments);
    return text.ToString();
}
