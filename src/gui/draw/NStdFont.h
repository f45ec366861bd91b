#pragma once

#include "core/NEnumNames.h"

enum class NStdFont { Normal, Bold, Italic, Small, Large1, Large2, Large3, Large4 };
template <>
inline constexpr const char* NEnumNames<NStdFont>[] = {"normal", "bold",   "italic", "small",
                                                       "large1", "large2", "large3", "large4"};
