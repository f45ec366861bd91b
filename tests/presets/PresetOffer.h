#pragma once

#include "core/NHex.h"
#include "streams/NEncoding.h"
#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

/** What the exchange service answers with when it has these presets. */
inline std::string PresetOffer(const std::string& markup) {
    NMemoryStream document(NMemoryBlock::Lend(NBytesOf(markup))), compressed;
    NXMLItem presets;
    presets.LoadFromStream(document);
    presets.SaveCompressed(compressed);
    return "HTTP/1.0 200 OK\n\n" + NToUTF8(NHexText(compressed.GetBytes())) + "\n";
}
