#pragma once

#include <string>

#include "core/NString.h"

/** Turns texts into markup in UTF-8, where references stand for some characters: "&lt;" for "<". */
class NXMLEntities {
public:
    static std::string Encode(const NString& text);
    /** References also stand for what would end a name in a tag: "Range mode" gives "Range&#32;mode". */
    static std::string EncodeName(const NString& name);

    /** Reads the references that the other two write. Any other stays as it is. */
    static NString Decode(std::string_view markup);
};
