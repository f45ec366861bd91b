#pragma once

#include "core/NEnumNames.h"

enum class NSignalGeneratorMode { Normal, Harmonics };
template <> inline constexpr const char* NEnumNames<NSignalGeneratorMode>[] = {"Normal", "Harmonics"};
