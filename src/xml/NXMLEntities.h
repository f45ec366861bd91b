#pragma once

#include <string>

#include "core/NString.h"

/** Converts between texts and markup in UTF-8, which has references for some characters: "&lt;" for "<". */
class NXMLEntities {
public:
    static std::string Encode(const NString& text);
    /** Names also have references for blanks and the like: "Range mode" becomes "Range&#32;mode". */
    static std::string EncodeName(const NString& name);

    /** Decodes the references that Encode and EncodeName write. Others stay as they are. */
    static NString Decode(std::string_view markup);
};
