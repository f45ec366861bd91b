#pragma once

#include <span>

#include "xml/NXMLItem.h"

/** What a store routine gets, which saves settings into an item and loads them again in one body. */
struct NXMLStoreContext {
    bool isStoring;
    NXMLItem& item;

    /** Each value has an attribute: the prefix and a number from 0. The default is not written. */
    void StoreBytes(std::span<std::int8_t> values, const NString& prefix, std::int8_t byDefault = 0) const;
    void StoreFloats(std::span<float> values, const NString& prefix) const;
};
