#include "gui/winsys/NClipboard.h"

#include <cstring>

#include "core/NException.h"
#include "core/NTranslate.h"
#include "platform/Clipboard.h"
#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

void NClipboard::SetText(const NString& text) {
    std::u16string units(text.Length() + 1, u'\0');
    for (int index = 0; index < text.Length(); ++index) units[index] = text[index];
    SetData(CF_UNICODETEXT,
            {reinterpret_cast<const std::uint8_t*>(units.data()), units.size() * sizeof(char16_t)});
}

/** Other programs need not end their texts with a zero. */
template <class Character> static NString ReadText(const std::vector<std::byte>& data) {
    std::basic_string<Character> text(data.size() / sizeof(Character), 0);
    std::memcpy(text.data(), data.data(), text.size() * sizeof(Character));
    return NString::Copy(std::basic_string_view<Character>(text).substr(0, text.find(Character{0})));
}

NString NClipboard::GetText() {
    if (const auto data = GetClipboardData(CF_UNICODETEXT)) return ReadText<char16_t>(*data);
    if (const auto data = GetClipboardData(CF_TEXT)) return ReadText<char>(*data);
    throw NException(NTranslate("No data present in clipboard."));
}

int NClipboard::RegisterFormat(const NString& name) {
    return static_cast<int>(RegisterClipboardFormatW(name));
}

void NClipboard::SetDocument(int format, const NXMLItem& document) {
    NMemoryStream stream;
    document.SaveToStream(stream, NXMLForm::Indented);
    SetData(format, stream.GetBytes());
}

NXMLItem NClipboard::GetDocument(int format) {
    NMemoryStream stream(GetData(format));
    NXMLItem document;
    document.LoadFromStream(stream);
    return document;
}

void NClipboard::SetData(int format, NBytes data) {
    if (!data.empty()) SetClipboardData(static_cast<UINT>(format), std::as_bytes(data));
}

NMemoryBlock NClipboard::GetData(int format) {
    const auto data = GetClipboardData(static_cast<UINT>(format));
    if (!data) throw NException(NTranslate("No data present in clipboard."));
    const auto* const bytes = reinterpret_cast<const std::uint8_t*>(data->data());
    return NMemoryBlock({bytes, bytes + data->size()});
}
