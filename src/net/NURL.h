#pragma once

#include "core/NString.h"

/** Whether an address begins with "http://" or the like, and so tells its host. */
bool NHasScheme(const NString& address);

/** The address of a page, in its parts. */
struct NURL {
    NString host;
    NString path = "/";  // with the query
    std::uint16_t port = 80;
};

/** Takes an address apart. Throws for one with "https://": what it asks to protect would go in the clear. */
NURL NParseURL(NString address);

/** Encodes all but letters and digits, for values. Characters above U+00FF lose their high byte. */
NString NURLEncode(const NString& text);

/** Encodes blanks, control characters and those from U+0080 to U+00FF. */
NString NURLEncodePath(const NString& text);
