#pragma once

#include "core/NEnumNames.h"

enum class NCaptionType { None, Small, Normal, Large };
template <> inline constexpr const char* NEnumNames<NCaptionType>[] = {"none", "small", "normal", "large"};
