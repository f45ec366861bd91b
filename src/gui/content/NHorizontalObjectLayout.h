#pragma once

#include "core/NEnumNames.h"

enum class NHorizontalObjectLayout { Left, Center, Right };
template <> inline constexpr const char* NEnumNames<NHorizontalObjectLayout>[] = {"Left", "Center", "Right"};
