#pragma once

#include <optional>

#include "core/NString.h"

/** A font that is installed on this machine. */
struct NSystemFont {
    NString name;
    NString path;
    bool isBold = false;
    bool isItalic = false;
};

/** Throws when there is none of the name, or none in the style. The first call looks for all fonts. */
const NSystemFont& NFindSystemFont(const NString& name, bool isBold, bool isItalic, bool acceptsAnyStyle);

/** One of the fonts in a file. */
struct NFontInFile {
    NString path;
    int index = 0;
    bool hasPictures = false;  // of emoji, in place of outlines

    bool operator==(const NFontInFile&) const = default;
};

/** The installed font that suits the user's language best, of those that have the character. */
std::optional<NFontInFile> NFindFontWith(char32_t character);
