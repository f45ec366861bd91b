#include "net/NURL.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NHex.h"
#include "core/NTranslate.h"

NURL NParseURL(NString address) {
    const NString scheme = "://";
    const int schemeStart = address.Find(scheme);
    if (address.Mid(0, schemeStart + 1).EqualsNoCase("https:"))
        throw NException(NFormatText(
            NTranslate("\"{0}\" cannot be reached: the services know no secure connections."), address));
    if (schemeStart >= 0) address = address.Mid(schemeStart + scheme.Length());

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
    const auto isLetterOrDigit = [](char16_t unit) {
        const char16_t small = unit | 0x20;
        return (unit >= u'0' && unit <= u'9') || (small >= u'a' && small <= u'z');
    };
    return EncodeUnless(isLetterOrDigit, text);
}

NString NURLEncodePath(const NString& text) {
    return EncodeUnless([](char16_t unit) { return static_cast<signed char>(unit) > ' '; }, text);
}
