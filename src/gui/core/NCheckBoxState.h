#pragma once

#include "core/NEnumNames.h"

enum class NCheckBoxState { Off, On, Grayed };
template <> inline constexpr const char* NEnumNames<NCheckBoxState>[] = {"off", "on", "grayed"};
