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
    /** The markup of a name. Empty where a special character or nothing follows. */
    std::string_view ReadToken();
    /** A name, or a text in double quotes, which keeps its blanks but not its line ends. */
    NString ReadValue();

    /** All that stands before the next <, with one blank for any number of them. False when there is none. */
    bool ReadText(NString& text);
    /** The same before another delimiter, without a look at references. Throws when there is none. */
    NString ReadUntil(std::string_view delimiter);

    /** The name that some markup spells. */
    NString GetName(std::string_view markup);

    [[noreturn]] static void Fail(const NString& problem);

private:
    /** Puts all that stands before the delimiter into `words_`. */
    bool ReadWords(std::string_view delimiter);

    std::string_view rest_;
    bool hasEncoding_ = false;
    std::string recoded_;
    std::string words_;

    /** Documents repeat the same names all the time, which then share their memory. */
    struct Known {
        std::string_view markup;
        NString name;
    };
    std::array<Known, 64> known_;
};
