#include "platform/Clipboard.h"

#include <algorithm>
#include <cstring>

#include "platform/Desktop.h"
#include "streams/NEncoding.h"

static constexpr UINT firstOwnFormat = 0xC000;

/** The name that a format has among X programs. */
static std::string GetKind(UINT format) {
    if (format == CF_UNICODETEXT) return "UTF8_STRING";
    if (format == CF_TEXT) return "STRING";
    return NToUTF8(Desktop::Get().clipboardFormats[static_cast<int>(format - firstOwnFormat)]);
}

UINT RegisterClipboardFormatW(const NString& name) {
    NStringList& formats = Desktop::Get().clipboardFormats;
    const auto known = std::ranges::find(formats, name);
    const auto index = static_cast<UINT>(known - formats.begin());
    if (known == formats.end()) formats.Add(name);
    return firstOwnFormat + index;
}

static std::string ToUTF8(std::span<const std::byte> utf16) {
    std::u16string text(utf16.size() / sizeof(char16_t), u'\0');
    std::memcpy(text.data(), utf16.data(), text.size() * sizeof(char16_t));
    return NToUTF8(NString(text.c_str()));
}

static std::vector<std::byte> ToUTF16(const std::string& utf8) {
    std::u16string text;
    for (const char16_t unit : NFromUTF8(utf8)) text += unit;
    const auto bytes = std::as_bytes(std::span(text));
    return {bytes.begin(), bytes.end()};
}

void SetClipboardData(UINT format, std::span<const std::byte> data) {
    const std::string bytes(reinterpret_cast<const char*>(data.data()), data.size());
    Desktop::Get().GetScreen().SetClipboard(GetKind(format), format == CF_UNICODETEXT ? ToUTF8(data) : bytes);
}

std::optional<std::vector<std::byte>> GetClipboardData(UINT format) {
    const std::optional<std::string> data = Desktop::Get().GetScreen().GetClipboard(GetKind(format));
    if (!data) return {};
    if (format == CF_UNICODETEXT) return ToUTF16(*data);
    const auto bytes = std::as_bytes(std::span(*data));
    return std::vector(bytes.begin(), bytes.end());
}
