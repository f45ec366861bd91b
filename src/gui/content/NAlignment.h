#pragma once

#include "core/NEnumNames.h"
#include "gui/draw/NAxis.h"

/** Where a content stands in a larger rectangle: a column, and a row of four values each. */
enum class NAlignment : std::uint8_t {
    Center = 0,
    Left = 1,
    Right = 2,
    Top = 4,
    TopLeft = 5,
    TopRight = 6,
    Bottom = 8,
    BottomLeft = 9,
    BottomRight = 10,
};
template <> inline constexpr const char* NStrictEnumName<NAlignment> = "NAlignment";
template <>
inline constexpr const char* NEnumNames<NAlignment>[] = {
    "center,center", "left,center", "right,center",  "yyy",         "center,top",  "left,top",
    "right,top",     "xxx",         "center,bottom", "left,bottom", "right,bottom"};

/** Where an alignment puts something along an axis. */
enum class NAlignedTo { Middle, Start, End };
constexpr NAlignedTo Along(NAlignment alignment, NAxis axis) {
    const int bits = static_cast<int>(alignment);
    return static_cast<NAlignedTo>(axis == NAxis::X ? bits & 3 : bits >> 2);
}
