#pragma once

#include <string_view>

#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

inline NXMLItem ParseDefinition(std::string_view text) {
    NMemoryStream stream;
    stream.Write(NBytesOf(text));
    stream.Seek(0);
    NXMLItem item;
    item.LoadFromStream(stream);
    return item;
}
