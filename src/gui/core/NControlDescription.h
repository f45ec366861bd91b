#pragma once

#include <span>

/**
 * What the help says about a kind of control, in rich text:
 *
 *     static constexpr NControlDescription::Item items[] = {
 *         {"<control>Right mouse button</control> restores the default value."},
 *         {"<control>Shift + left mouse button</control> lets you edit the value as text.", CanEnterText}};
 */
struct NControlDescription {
    struct Item {
        const char* text;
        int condition = 0;  // flags that have to hold for it
    };

    const char* title = nullptr;
    const char* summary = nullptr;
    std::span<const Item> items = {};
    int flags = 0;  // that hold now
};
