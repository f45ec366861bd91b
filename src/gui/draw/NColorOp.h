#pragma once

#include "core/NEnumNames.h"

/** How a drawn colour mixes with the one that is there. */
enum class NColorOp {
    None,
    Alphablend,
    Modulate,
    Copy,
    Overlay,
    Color,
    Invert,
    Add,
    Subtract,
    Lighten,
    Darken,
    Difference,
    IncContrast,
    DecContrast,
    LightenByContrast,
    DarkenByContrast,
    AddAndOverflow
};
template <>
inline constexpr const char* NEnumNames<NColorOp>[] = {
    "None",
    "Alphablend",
    "Modulate",
    "Copy",
    "Overlay",
    "Color",
    "Invert",
    "Add",
    "Subtract",
    "Lighten",
    "Darken",
    "Difference",
    "IncContrast",
    "DecContrast",
    "LightenByContrast",
    "DarkenByContrast",
    "AddAndOverflow",
};
template <> inline constexpr const char* NStrictEnumName<NColorOp> = "NColorOp";
