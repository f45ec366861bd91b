#include "net/NURL.h"

#include <algorithm>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NHex.h"
#include "core/NTranslate.h"

static bool IsLetter(char16_t unit) { return (unit | 0x20) >= u'a' && (unit | 0x20) <= u'z'; }

static constexpr NString afterScheme = "://";

bool NHasScheme(const NString& address) {
    const int end = address.Find(afterScheme);
    return end > 0 && std::ranges::all_of(address.Mid(0, end), IsLetter);
}

NURL NParseURL(NString address) {
    if (address.Mid(0, 8).EqualsNoCase("https://"))
        throw NException(NFormatText(
            NTranslate("\"{0}\" cannot be reached: the services know no secure connections."), address));
    if (NHasScheme(address)) address = address.Mid(address.Find(afterScheme) + afterScheme.Length());

    NURL url;
    const int pathStart = address.Find(u'/');
    if (pathStart >= 0) url.path = address.Mid(pathStart);
    url.host = address.Mid(0, pathStart < 0 ? NString::toEnd : pathStart);

    const int colon = url.host.Find(u':');
    if (colon < 0) return url;
    const auto port = static_cast<std::uint16_t>(url.host.Mid(colon + 1).ToInteger());
    if (port != 0) url.port = port;
    url.host = url.host.Mid(0, colon);
    return url;
}

template <class IsKept> static NString EncodeUnless(IsKept isKept, const NString& text) {
    NStringBuilder encoded;
    for (const char16_t unit : text) {
        if (isKept(unit)) {
            encoded.Add(unit);
            continue;
        }
        encoded.Add(u'%');
        encoded.Add(NHexDigits[unit >> 4 & 15]);
        encoded.Add(NHexDigits[unit & 15]);
    }
    return encoded.Take();
}

NString NURLEncode(const NString& text) {
    return EncodeUnless([](char16_t unit) { return IsLetter(unit) || (unit >= u'0' && unit <= u'9'); }, text);
}

NString NURLEncodePath(const NString& text) {
    const auto isKept = [](char16_t unit) { return unit > u' ' && (unit < 0x80 || unit > 0xFF); };
    return EncodeUnless(isKept, text);
}
