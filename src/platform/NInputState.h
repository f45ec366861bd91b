#pragma once

/** The mouse buttons and keys that are held while something happens. */
struct NInputState {
    enum { LeftButton = 1, MiddleButton = 2, RightButton = 4, Control = 16, Alt = 32, Shift = 64 };

    /** The flag of an NMouseButton. */
    static constexpr int Of(int button) {
        constexpr int flags[] = {LeftButton, RightButton, MiddleButton};
        return flags[button];
    }
};
