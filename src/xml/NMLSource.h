#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/NString.h"

/**
 * Markup in UTF-8, taken piece by piece. Blanks and line ends part the pieces. The characters < > " / ! = are
 * special: each is a piece by itself.
 */
class NMLSource {
public:
    explicit NMLSource(std::string_view markup) : rest_(markup) {}
    NMLSource(const NMLSource&) = delete;

    /** Holds from the next line on. Only the first one counts. */
    void SetEncoding(const NString& name);

    /** Takes a special character, or returns 0 where another piece or nothing follows. */
    char ReadSpecial();
    /** Takes any character, or returns 0 at the end. */
    char ReadCharacter();
    /** A name, as it stands there. Empty where a special character or nothing follows. */
    NString ReadToken();
    /** The same, or a text in double quotes, which keeps its blanks but not its line ends. */
    NString ReadValue();

    /** All that stands before the next <, with one blank for any number of them. False when there is none. */
    bool ReadText(NString& text);
    /** The same before another delimiter, without a look at references. Throws when there is none. */
    NString ReadUntil(std::string_view delimiter);

    /** Whether a text is a single piece, as the names of elements and attributes must be. */
    static bool IsToken(const NString& text);

    [[noreturn]] static void Fail(const NString& problem);

private:
    /** Puts all that stands before the delimiter into `words_`. */
    bool ReadWords(std::string_view delimiter);
    NString Share(std::string_view markup);

    std::string_view rest_;
    bool hasEncoding_ = false;
    std::string recoded_;
    std::string words_;

    /** Documents repeat the same names and values all the time, which then share their memory. */
    struct Known {
        std::string_view markup;
        NString text;
    };
    std::array<Known, 256> known_;
};
