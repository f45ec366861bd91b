#pragma once

#include "core/NEnumNames.h"

enum class NModalValue { None, Ok, Cancel, Yes, No };
template <> inline constexpr const char* NEnumNames<NModalValue>[] = {"none", "ok", "cancel", "yes", "no"};
