#pragma once

/** How a text stands in its rectangle, which is on the left at the top without any of these. */
struct NTextAlignment {
    enum Flags { Center = 1, Right = 2, Justified = 3, Bottom = 4, Middle = 8, SingleLine = 16 };
};
