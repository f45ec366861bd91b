#pragma once

#include <array>
#include <string>
#include <string_view>

#include "core/NString.h"

/**
 * Cuts markup into tokens. It is in UTF-8, or begins with the byte-order mark of UTF-16. Blanks and line ends
 * separate them. Each of the special characters < > " / ! = is a token by itself.
 */
class NMLSource {
public:
    explicit NMLSource(std::string_view markup);
    NMLSource(const NMLSource&) = delete;

    /** Takes effect with the next line. Only the first call counts, and none after a byte-order mark. */
    void SetEncoding(const NString& name);

    /** Takes the next token if it is a special character; else returns 0. */
    char ReadSpecial();
    /** Takes the next character that is not blank, or returns 0 at the end. */
    char ReadCharacter();
    /** Takes the next token if it is a name, still with references; else returns an empty text. */
    std::string_view ReadToken();
    /** The value of an attribute: a name, or a text in double quotes, which loses its line ends. */
    NString ReadValue();

    /** Reads the text before the next "<". Runs of blanks become one. False at the end of the markup. */
    bool ReadText(NString& text);
    /** Takes all before a delimiter. Runs of blanks become one, references stay. Throws without delimiter. */
    NString ReadUntil(std::string_view delimiter);

    /** Decodes the references in a name. */
    NString GetName(std::string_view markup);

    [[noreturn]] static void Fail(const NString& problem);

private:
    /** Moves all that stands before the delimiter to `words_`. False when there is no delimiter. */
    bool ReadWords(std::string_view delimiter);

    std::string_view rest_;
    bool hasEncoding_ = false;
    std::string recoded_;
    std::string words_;

    /** A cache of decoded names, since documents repeat few names many times. */
    struct Known {
        std::string_view markup;
        NString name;
    };
    std::array<Known, 64> known_;
};
