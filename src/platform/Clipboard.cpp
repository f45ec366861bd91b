#include "platform/Clipboard.h"

#include "platform/Desktop.h"
#include "streams/NEncoding.h"

static constexpr char utf8Text[] = "UTF8_STRING";
static constexpr char latinText[] = "STRING";

void SetClipboardText(const NString& text) {
    Desktop::Get().GetScreen().SetClipboard(utf8Text, NToUTF8(text));
}

std::optional<NString> GetClipboardText() {
    Screen& screen = Desktop::Get().GetScreen();
    if (const auto text = screen.GetClipboard(utf8Text)) return NFromUTF8(*text);
    if (const auto text = screen.GetClipboard(latinText))
        return NEncoding::GetCodec("ISO-8859-1").Decode(*text);
    return {};
}

void SetClipboardData(const NString& kind, std::string data) {
    Desktop::Get().GetScreen().SetClipboard(NToUTF8(kind), std::move(data));
}

std::optional<std::string> GetClipboardData(const NString& kind) {
    return Desktop::Get().GetScreen().GetClipboard(NToUTF8(kind));
}
