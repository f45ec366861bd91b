#pragma once

#include "core/NEnumNames.h"

enum class NStdColor { Text, Shape, Highlight, Light, Dark, Red, Green, Blue };
template <>
inline constexpr const char* NEnumNames<NStdColor>[] = {"text", "shape", "highlight", "light",
                                                        "dark", "red",   "green",     "blue"};
