#pragma once

/** Letters and digits are their capitals: 'A' is the A key. */
struct NKey {
    enum {
        Backspace = 8,
        Tab = 9,
        Enter = 13,
        Shift = 16,
        Control = 17,
        Alt = 18,
        Escape = 27,
        Space = 32,
        PageUp = 33,
        PageDown = 34,
        End = 35,
        Home = 36,
        Left = 37,
        Up = 38,
        Right = 39,
        Down = 40,
        Insert = 45,
        Delete = 46,
        F1 = 112,
        Other = 231  // only its character counts
    };
};
