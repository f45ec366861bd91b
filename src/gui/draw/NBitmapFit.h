#pragma once

/** Where an image stands in a rectangle, which is in the middle without any of these. */
struct NBitmapFit {
    enum { Left = 1, Right = 2, FillWidth = 4, Top = 8, Bottom = 16, FillHeight = 32 };
};
