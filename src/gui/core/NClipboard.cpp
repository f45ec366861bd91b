#include "gui/core/NClipboard.h"

#include "core/NException.h"
#include "core/NTranslate.h"
#include "platform/Clipboard.h"
#include "streams/NMemoryStream.h"
#include "xml/NXMLItem.h"

template <class Data> static Data OrThrow(std::optional<Data> data) {
    if (!data) throw NException(NTranslate("The clipboard is empty."));
    return *std::move(data);
}

void NClipboard::SetText(const NString& text) {
    if (!text.IsEmpty()) SetClipboardText(text);
}

NString NClipboard::GetText() { return OrThrow(GetClipboardText()); }

void NClipboard::SetDocument(const NString& kind, const NXMLItem& document) {
    NMemoryStream stream;
    document.SaveToStream(stream, NXMLForm::Indented);
    SetClipboardData(kind, std::string(NCharactersOf(stream.GetBytes())));
}

NXMLItem NClipboard::GetDocument(const NString& kind) {
    const std::string data = OrThrow(GetClipboardData(kind));
    NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(data)));
    NXMLItem document;
    document.LoadFromStream(stream);
    return document;
}
