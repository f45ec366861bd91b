#pragma once

/** What the look of a control depends on. */
struct NControlState {
    enum { Enabled = 1, Focused = 2, Hovered = 4, Pressed = 8 };
};
