/*
 * Finds, adds, deletes and merges the parts of an element, and keeps binary data in its text. The
 * lookups build on FindAttribute and FindSubItem, and the required variants throw where these
 * return null. Binary data passes through memory streams, and through zlib if asked for, to end as
 * hexadecimal digits in `text`, which BytesOf turns back. The text does not record which form was
 * used, so it must be read in the form in which it was written.
 */
#include "xml/NXMLItem.h"

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NHex.h"
#include "core/NRandom.h"
#include "core/NTranslate.h"
#include "streams/NEncoding.h"
#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "streams/NZLibStream.h"

NXMLItem& NXMLItem::operator=(NXMLItem other) noexcept {
    name = std::move(other.name);
    text = std::move(other.text);
    attributes = std::move(other.attributes);
    // The old sub-items move into `other` and are destroyed with it, after the new ones are in
    // place.
    subItems.swap(other.subItems);
    return *this;
}

NString NXMLItem::GetAttribute(const NString& attribute, const NString& otherwise) const {
    const NString* value = FindAttribute(attribute);
    // An attribute that is there but empty gives its empty value, not the substitute.
    return value ? *value : otherwise;
}

NString NXMLItem::GetRequiredAttribute(const NString& attribute) const {
    if (const NString* value = FindAttribute(attribute)) return *value;
    throw NException(NFormatText(NTranslate("Could not find the required attribute ({0})."), attribute));
}

NXMLItem* NXMLItem::FindSubItem(const NString& itemName) {
    const auto found = std::ranges::find_if(subItems, HasName{itemName});
    return found == subItems.end() ? nullptr : &*found;
}

const NXMLItem* NXMLItem::FindSubItem(const NString& itemName) const {
    // Casting the const away does no harm, as the other overload changes nothing.
    return const_cast<NXMLItem*>(this)->FindSubItem(itemName);
}

const NXMLItem& NXMLItem::GetRequiredSubItem(const NString& itemName) const {
    if (const NXMLItem* item = FindSubItem(itemName)) return *item;
    throw NException(NFormatText(NTranslate("Could not find the required subitem ({0})."), itemName));
}

NXMLItem& NXMLItem::GetOrAddSubItem(const NString& itemName) {
    NXMLItem* item = FindSubItem(itemName);
    return item ? *item : AddSubItem(itemName);
}

NXMLItem* NXMLItem::FindSubItemWithAttribute(const NString& itemName, const NString& attribute,
                                             const NString& value) {
    // The loop runs over references to the elements of the list, so the address returned outlives
    // the temporary vector.
    for (NXMLItem& item : SubItems(itemName)) {
        const NString* found = item.FindAttribute(attribute);
        if (found && found->EqualsNoCase(value)) return &item;
    }
    return nullptr;
}

const NXMLItem* NXMLItem::FindSubItemWithAttribute(const NString& itemName, const NString& attribute,
                                                   const NString& value) const {
    return const_cast<NXMLItem*>(this)->FindSubItemWithAttribute(itemName, attribute, value);
}

void NXMLItem::AddText(NString more) {
    // Trimming comes first, so a text of blanks alone adds nothing, not even the separator. "a"
    // and " b " give "a b".
    more.Trim();
    if (text.IsEmpty()) {
        text = std::move(more);
    } else if (!more.IsEmpty()) {
        text += u' ';
        text += more;
    }
}

void NXMLItem::DeleteSubItem(const NXMLItem& subItem) {
    // Compares addresses, so an equal twin stays, and an item deeper in the tree is not found. The
    // caller's reference is invalid once its item is deleted.
    subItems.remove_if([&](const NXMLItem& item) { return &item == &subItem; });
}

// HasName holds its own copy of the name, so the caller may pass the name of an item that is
// deleted here.
void NXMLItem::DeleteSubItemsNamed(const NString& itemName) { subItems.remove_if(HasName{itemName}); }

void NXMLItem::MergeFrom(NXMLItem other, NRandom& random) {
    const auto toss = [&] { return random.Draw() % 2 == 1; };
    if (toss()) text = other.text;

    for (NXMLItem& mine : subItems) {
        const auto theirs = std::ranges::find_if(other.subItems, HasName{mine.name});
        if (theirs == other.subItems.end()) continue;
        // 0 keeps the own item, 1 takes the other one whole, and 2 to 7 merge the two in depth.
        const int choice = random.Draw() % 8;
        if (choice == 1) mine = std::move(*theirs);
        if (choice > 1) mine.MergeFrom(std::move(*theirs), random);
        // Each partner serves once: with two "band" items on both sides, the first ones are
        // paired, then the second ones. What remains for the next loop has no counterpart.
        other.subItems.erase(theirs);
    }

    for (NXMLItem& theirs : other.subItems) {
        if (!toss()) continue;
        // An added item brings its text and attributes, but none of its sub-items.
        theirs.subItems.clear();
        subItems.push_back(std::move(theirs));
    }
    for (const auto& [attribute, value] : other.attributes)
        if (toss()) SetAttribute(attribute, value);
}

static NMemoryBlock BytesOf(const NString& digits) {
    const std::string characters = NToUTF8(digits);
    NMemoryStream source(NMemoryBlock::Lend(NBytesOf(characters))), bytes;
    NHexaStream(source).CopyTo(bytes);
    return bytes.GetSharedBlock();
}

void NXMLItem::SetBinaryData(NBytes data, NBinaryForm form) {
    // Stands outside the branch because `data` points into it until the digits are made.
    NMemoryStream compressed;
    if (form == NBinaryForm::Compressed) {
        NZLibStream stream(compressed, NZLibStream::Mode::Compress);
        stream.Write(data);
        // Must come before GetBytes, since zlib may hold back output until the stream is finished.
        stream.Finish();
        data = compressed.GetBytes();
    }
    text = NHexText(data);
}

NMemoryBlock NXMLItem::GetBinaryData(NBinaryForm form) const {
    NMemoryStream bytes(BytesOf(text)), inflated;
    if (form == NBinaryForm::Plain) return bytes.GetSharedBlock();
    NZLibStream(bytes, NZLibStream::Mode::Decompress).CopyTo(inflated);
    return inflated.GetSharedBlock();
}

void NXMLItem::GetBinaryData(NWritableBytes buffer, NBinaryForm form) const {
    NMemoryStream bytes(BytesOf(text));
    if (form == NBinaryForm::Plain) {
        bytes.Read(buffer);
        return;
    }
    // Reads no more than the buffer holds, so surplus data is no error.
    const NBytes data = NZLibStream(bytes, NZLibStream::Mode::Decompress).ReadFully(buffer);
    if (data.size() < buffer.size()) throw NException("The value does not have the correct format.");
}

void NXMLItem::SetXMLValue(const NXMLItem& document) {
    NMemoryStream compressed;
    document.SaveCompressed(compressed);
    // The document is already compressed, hence the plain form. It is saved completely before the
    // text changes, so it may be this very item.
    SetBinaryData(compressed.GetBytes(), NBinaryForm::Plain);
}

NXMLItem NXMLItem::GetXMLValue() const {
    NMemoryStream bytes(BytesOf(text));
    NXMLItem document;
    document.LoadCompressed(bytes);
    return document;
}
