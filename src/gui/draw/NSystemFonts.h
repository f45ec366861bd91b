#pragma once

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
