#pragma once

#include <concepts>
#include <list>

#include "core/NSortedByName.h"
#include "streams/NMemoryBlock.h"

class NRandom;
class NStream;

using NAttributes = NSortedByName<NString>;
using NAttribute = NAttributes::Entry;

enum class NXMLForm { Indented, Compact };
enum class NBinaryForm { Plain, Compressed };

/**
 * An element of an XML document, with its attributes and sub-items. Copies are deep. Names are compared
 * without regard to case and accents.
 *
 *     for (NXMLItem& preset : root.SubItems("preset")) preset.SetAttribute("gain", 0.5);
 *     const double gain = root.GetRequiredSubItem("preset").GetAttribute("gain", "1").ToDouble();
 */
class NXMLItem {
public:
    NString name;
    NString text;
    NAttributes attributes;
    std::list<NXMLItem> subItems;  // a list, so that pointers stay valid when others are added or deleted

    explicit NXMLItem(NString itemName = {}) : name(std::move(itemName)) {}
    NXMLItem(const NXMLItem&) = default;
    NXMLItem(NXMLItem&&) = default;
    /** Takes a copy, so that an item can be replaced by one of those within it. */
    NXMLItem& operator=(NXMLItem other) noexcept;

    bool IsNamed(const NString& other) const { return name.EqualsNoCase(other); }

    /** The value of an attribute, or null. */
    const NString* FindAttribute(const NString& attribute) const { return attributes.Find(attribute); }
    NString GetAttribute(const NString& attribute, const NString& otherwise = {}) const;
    /** Throws when there is none. */
    NString GetRequiredAttribute(const NString& attribute) const;

    void SetAttribute(const NString& attribute, NString value) {
        attributes.Set(attribute, std::move(value));
    }
    void SetAttribute(const NString& attribute, std::signed_integral auto value) {
        SetAttribute(attribute, NString::FromInteger(value));
    }
    void SetAttribute(const NString& attribute, std::unsigned_integral auto value) {
        SetAttribute(attribute, NString::FromUnsigned(value));
    }
    void SetAttribute(const NString& attribute, std::floating_point auto value) {
        SetAttribute(attribute, NString::FromDouble(value, 12));
    }
    void RemoveAttribute(const NString& attribute) { attributes.Remove(attribute); }

    /** All sub-items of one name, to loop over. The loop may delete the one that it is at. */
    auto SubItems(const NString& itemName) { return ItemsNamed<NXMLItem>(itemName, subItems); }
    auto SubItems(const NString& itemName) const { return ItemsNamed<const NXMLItem>(itemName, subItems); }

    /** The first sub-item of the name, or null. */
    NXMLItem* FindSubItem(const NString& itemName);
    const NXMLItem* FindSubItem(const NString& itemName) const;
    /** Throws when there is none. */
    const NXMLItem& GetRequiredSubItem(const NString& itemName) const;
    NXMLItem& GetOrAddSubItem(const NString& itemName);
    NXMLItem& AddSubItem(NString itemName) { return subItems.emplace_back(std::move(itemName)); }

    /** Appends to the text, behind a blank and without those around it. */
    void AddText(NString more);

    /** The first sub-item of the name whose attribute has the value, whatever its capitals, or null. */
    NXMLItem* FindSubItemWithAttribute(const NString& itemName, const NString& attribute,
                                       const NString& value);
    const NXMLItem* FindSubItemWithAttribute(const NString& itemName, const NString& attribute,
                                             const NString& value) const;

    void DeleteSubItem(const NXMLItem& subItem);
    void DeleteSubItemsNamed(const NString& itemName);

    /** Replaces parts of the text, attributes and sub-items at random by those of another item. */
    void MergeFrom(NXMLItem other, NRandom& random);

    /**
     * Replaces the item by the root of a document, or throws and leaves it as it is. An empty file leaves
     * nothing but the item's name. Elements that the document does not close count as closed at its end.
     */
    void LoadFromStream(NStream& stream);
    /** Replaces the item by the root of a document that may be compressed, or throws. */
    void LoadCompressed(NStream& stream);
    /** Replaces the item by the root of a document that may be compressed, or throws. */
    void LoadFromFile(const NString& path);

    /**
     * Loads what is left of a document that may be compressed, damaged or cut off. Returns what is wrong with
     * it, or an empty text when the document is whole.
     */
    [[nodiscard]] NString Recover(NStream& stream);
    /**
     * Loads what is left of a file that people own. Returns what is wrong with it, or an empty text when the
     * file is whole. A damaged file must not be saved over without a copy.
     */
    [[nodiscard]] NString RecoverFromFile(const NString& path);

    void SaveToStream(NStream& stream, NXMLForm form, const NString& encoding = "utf-8") const;
    void SaveToFile(const NString& path, NXMLForm form, const NString& encoding = "utf-8") const;
    void SaveCompressed(NStream& stream, const NString& encoding = "utf-8") const;
    void SaveCompressedToFile(const NString& path, const NString& encoding = "utf-8") const;

    /** Stores bytes in the text, as hexadecimal digits, compressed with zlib or not. */
    void SetBinaryData(NBytes data, NBinaryForm form);
    NMemoryBlock GetBinaryData(NBinaryForm form) const;
    /** Copies the bytes into a buffer. Throws when compressed data does not fill it. */
    void GetBinaryData(NWritableBytes buffer, NBinaryForm form) const;

    /** Stores a compressed document in the text, as hexadecimal digits. */
    void SetXMLValue(const NXMLItem& document);
    NXMLItem GetXMLValue() const;

    friend bool operator==(const NXMLItem&, const NXMLItem&) = default;

private:
    void LoadMarkup(std::string_view markup);

    struct HasName {
        NString itemName;
        bool operator()(const NXMLItem& item) const { return item.IsNamed(itemName); }
    };

    template <class Item>
    static std::vector<std::reference_wrapper<Item>> ItemsNamed(const NString& itemName, auto& items) {
        std::vector<std::reference_wrapper<Item>> found;
        std::ranges::copy_if(items, std::back_inserter(found), HasName{itemName});
        return found;
    }
};
