#pragma once

#include "core/NString.h"

/** Markup spells some characters as references: "&lt;" stands for "<". */
class NXMLEntities {
public:
    static NString Encode(NString text);

    /** Takes UTF-8. Other references than those that Encode makes stay as they are. */
    static NString Decode(std::string_view markup);
};
