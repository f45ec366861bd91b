#pragma once

#include "gui/core/NControlDescription.h"

/** What the help says about several value controls. */
struct NValueHelp {
    using Item = NControlDescription::Item;
    enum { CanEnterText = 1 };

    static constexpr Item Drag = {
        "<control>Click/drag using left mouse button</control> to change the value."};
    static constexpr Item Default = {"<control>Right mouse button</control> selects default value."};
    static constexpr Item Precision = {
        "<control>Mouse wheel</control>, <control>arrow keys</control> and vertical drag using "
        "<control>middle mouse button</control> or using <control>left mouse button while holding "
        "Ctrl</control> modifies the value more accurately."};
    static constexpr Item Limits = {
        "<control>Home key</control> configures minimal possible value, conversely <control>end "
        "key</control> setups a maximal one."};
    static constexpr Item Restore = {
        "<control>Esc or Backspace keys</control> restore the original value when hit during dragging."};
    static constexpr Item Text = {
        "<control>Shift + left mouse button</control> lets you edit the value as text.", CanEnterText};

    static constexpr Item All[] = {Drag, Default, Precision, Limits, Restore, Text};
};
