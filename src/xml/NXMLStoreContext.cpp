/*
 * Reads numbers from text and stores arrays as numbered attributes of an item. Both array methods
 * go either way, depending on isStoring, and load through Read, which prefers a sub-item to an
 * attribute.
 */
#include "xml/NXMLStoreContext.h"

std::uint64_t NUnsignedFromText(const NString& text) {
    std::uint64_t value = 0;
    for (const char16_t digit : text) {
        // Stops at the first character that is no digit: "12ab" gives 12, "-5" gives 0.
        if (digit < u'0' || digit > u'9') break;
        const bool isTooLarge =
            __builtin_mul_overflow(value, 10, &value) || __builtin_add_overflow(value, digit - u'0', &value);
        // 18446744073709551616 is one too many: adding its last digit overflows, and the result is
        // the largest value.
        if (isTooLarge) return UINT64_MAX;
    }
    return value;
}

/** The "value" of the sub-item of that name, else the attribute of that name. */
static NString Read(const NXMLItem& item, const NString& name, const NString& otherwise) {
    if (const NXMLItem* subItem = item.FindSubItem(name)) return subItem->GetRequiredAttribute("value");
    return item.GetAttribute(name, otherwise);
}

void NXMLStoreContext::StoreBytes(std::span<std::int8_t> values, const NString& prefix,
                                  std::int8_t byDefault) const {
    const NString defaultText = NString::FromInteger(byDefault);
    for (std::size_t index = 0; index < values.size(); ++index) {
        const NString name = prefix + NString::FromUnsigned(index);
        // When saving, a default value removes its attribute, since an older one left in the item
        // would be loaded again.
        if (!isStoring)
            values[index] = NNumberFromText<std::int8_t>(Read(item, name, defaultText));
        else if (values[index] == byDefault)
            item.RemoveAttribute(name);
        else
            item.SetAttribute(name, values[index]);
    }
}

void NXMLStoreContext::StoreFloats(std::span<float> values, const NString& prefix) const {
    for (std::size_t index = 0; index < values.size(); ++index) {
        // Prefix "Step" gives Step0, Step1 and so on. Unlike bytes, floats are saved even when
        // they are 0, the value that loading assumes for a missing one.
        const NString name = prefix + NString::FromUnsigned(index);
        if (isStoring)
            item.SetAttribute(name, NString::FromDouble(values[index], 6));
        else
            values[index] = NNumberFromText<float>(Read(item, name, "0"));
    }
}
