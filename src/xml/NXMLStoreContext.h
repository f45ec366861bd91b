#pragma once

#include <atomic>
#include <limits>
#include <span>

#include "core/NEnumNames.h"
#include "xml/NXMLItem.h"

/**
 * Lets one function both save settings into an item and load them again.
 *
 *     void Curve::Store(const NXMLStoreContext& context) { context.Store("Bend", bend_, 0); }
 *
 *     curve.Store(NSaveTo(preset));
 *     curve.Store(NLoadFrom(preset));
 */
struct NXMLStoreContext {
    bool isStoring;
    NXMLItem& item;

    /** For settings that have a sub-item of their own. */
    NXMLStoreContext In(const NString& subItem) const { return {isStoring, item.GetOrAddSubItem(subItem)}; }

    /**
     * Saves or loads a number, a switch, an enumerator or a text. Without the attribute, loading changes
     * nothing.
     */
    template <class T> void Store(const NString& attribute, T& value) const;

    /** Saves no attribute for the default, and loads the default without one. */
    template <class T>
    void Store(const NString& attribute, T& value, std::type_identity_t<T> byDefault) const;

    /** For settings that other threads may change meanwhile: saving leaves them alone. */
    template <class T, class... Default>
    void Store(const NString& attribute, std::atomic<T>& setting, Default... byDefault) const {
        T value = setting;
        Store(attribute, value, byDefault...);
        if (!isStoring) setting = value;
    }

    /** Each value has its own attribute: the prefix and its index. Bytes with the default have none. */
    void StoreBytes(std::span<std::int8_t> values, const NString& prefix, std::int8_t byDefault = 0) const;
    void StoreFloats(std::span<float> values, const NString& prefix) const;
};

inline NXMLStoreContext NSaveTo(NXMLItem& item) { return {true, item}; }
inline NXMLStoreContext NLoadFrom(NXMLItem& item) { return {false, item}; }

/**
 * Loads settings with a function that can save them, too. When it throws, they stay as they were.
 *
 *     NLoadOrKeep(preset, [&](const NXMLStoreContext& context) { curve.Store(context); });
 */
template <class Store> void NLoadOrKeep(NXMLItem& settings, Store store) {
    NXMLItem previous;
    store(NSaveTo(previous));
    try {
        store(NLoadFrom(settings));
    } catch (...) {
        store(NLoadFrom(previous));
        throw;
    }
}

/** The whole number that a text begins with, up to the largest one; 0 without one. */
std::uint64_t NUnsignedFromText(const NString& text);

/** The number that a text begins with, clamped to the range of the type; 0 without one. */
template <class T> T NNumberFromText(const NString& text) {
    using Limits = std::numeric_limits<T>;
    if constexpr (std::is_floating_point_v<T>)
        return static_cast<T>(std::clamp<double>(text.ToDouble(), Limits::lowest(), Limits::max()));
    else if constexpr (std::is_same_v<T, std::uint64_t>)
        return NUnsignedFromText(text);
    else
        return static_cast<T>(std::clamp<std::int64_t>(text.ToInteger(), Limits::min(), Limits::max()));
}

template <class T> void NXMLStoreContext::Store(const NString& attribute, T& value) const {
    if (isStoring) {
        if constexpr (std::is_enum_v<T>)
            item.SetAttribute(attribute, ToString(value));
        else
            item.SetAttribute(attribute, value);
        return;
    }
    const NString* text = item.FindAttribute(attribute);
    if (!text) return;
    if constexpr (std::is_enum_v<T>)
        value = NEnumFromString<T>(*text);
    else if constexpr (std::is_same_v<T, NString>)
        value = *text;
    else
        value = NNumberFromText<T>(*text);
}

template <class T>
void NXMLStoreContext::Store(const NString& attribute, T& value, std::type_identity_t<T> byDefault) const {
    if (isStoring && value == byDefault) return item.RemoveAttribute(attribute);
    if (!isStoring) value = byDefault;
    Store(attribute, value);
}
