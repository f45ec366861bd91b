#include "xml/NXMLItem.h"

#include "core/NException.h"
#include "core/NFormat.h"

NString NXMLItem::GetAttribute(const NString& attribute, const NString& otherwise) const {
    const NString* value = FindAttribute(attribute);
    return value ? *value : otherwise;
}

NString NXMLItem::GetRequiredAttribute(const NString& attribute) const {
    if (const NString* value = FindAttribute(attribute)) return *value;
    throw NException(NFormatText(NTranslate("Could not find required attribute ({0})."), attribute));
}

NXMLItem* NXMLItem::FindSubItem(const NString& itemName) {
    const auto found = std::ranges::find_if(subItems, HasName{itemName});
    return found == subItems.end() ? nullptr : &*found;
}

const NXMLItem* NXMLItem::FindSubItem(const NString& itemName) const {
    return const_cast<NXMLItem*>(this)->FindSubItem(itemName);
}

const NXMLItem& NXMLItem::GetRequiredSubItem(const NString& itemName) const {
    if (const NXMLItem* item = FindSubItem(itemName)) return *item;
    throw NException(NFormatText(NTranslate("Could not find required subitem ({0})."), itemName));
}

NXMLItem& NXMLItem::GetOrAddSubItem(const NString& itemName) {
    NXMLItem* item = FindSubItem(itemName);
    return item ? *item : AddSubItem(itemName);
}

NXMLItem* NXMLItem::FindSubItemWithAttribute(const NString& itemName, const NString& attribute,
                                             const NString& value) {
    for (NXMLItem& item : SubItems(itemName)) {
        const NString* found = item.FindAttribute(attribute);
        if (found && NString::CompareNoCase(*found, value) == 0) return &item;
    }
    return nullptr;
}

void NXMLItem::DeleteSubItem(const NXMLItem& subItem) {
    subItems.remove_if([&](const NXMLItem& item) { return &item == &subItem; });
}

void NXMLItem::DeleteSubItemsNamed(const NString& itemName) { subItems.remove_if(HasName{itemName}); }
