#pragma once

#include "core/NEnumNames.h"

enum class NVerticalObjectLayout { Top, Center, Bottom };
template <> inline constexpr const char* NEnumNames<NVerticalObjectLayout>[] = {"Top", "Center", "Bottom"};
