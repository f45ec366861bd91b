#pragma once

#include <string>

#include "core/NString.h"

/** Markup, here in UTF-8, spells some characters as references: "&lt;" stands for "<". */
class NXMLEntities {
public:
    static std::string Encode(const NString& text);
    /** Names also have references for what would end them in a tag: "Range mode" gives "Range&#32;mode". */
    static std::string EncodeName(const NString& name);

    /** Other references than those above stay as they are. */
    static NString Decode(std::string_view markup);
};
