#pragma once

#include <span>

#include "core/NString.h"

/**
 * What the help says about a kind of control, in rich text:
 *
 *     static constexpr NControlDescription::Item items[] = {
 *         {"<control>Right mouse button</control> restores the default value."},
 *         {"<control>Shift + left mouse button</control> lets you edit the value as text.", CanEnterText}};
 */
struct NControlDescription {
    struct Item {
        NString text;
        int condition = 0;  // flags that have to hold for it
    };

    NString title = {};
    NString summary = {};
    std::span<const Item> items = {};
    int flags = 0;  // that hold now
};
