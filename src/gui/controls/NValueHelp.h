#pragma once

#include "gui/core/NControlDescription.h"

/** What the help says about several value controls. */
struct NValueHelp {
    using Item = NControlDescription::Item;
    enum { CanEnterText = 1 };

    static constexpr Item Drag = {
        "<control>Drag up or down with the left mouse button</control> to change the value."};
    static constexpr Item Default = {"<control>Right mouse button</control> restores the default value."};
    static constexpr Item Precision = {
        "<control>Mouse wheel</control>, <control>arrow keys</control> and dragging up and down with the "
        "<control>middle mouse button</control>, or with the <control>left mouse button while holding "
        "Ctrl</control>, change the value more accurately."};
    static constexpr Item Limits = {
        "<control>Home key</control> sets the minimum, <control>End key</control> the maximum."};
    static constexpr Item Restore = {
        "<control>Esc or Backspace key</control> restores the original value while you are dragging."};
    static constexpr Item Text = {
        "<control>Shift + left mouse button</control>, or a click on the number, lets you edit the value as "
        "text.",
        CanEnterText};
};
