#pragma once

#include "core/NEnumNames.h"

enum class NSignalGeneratorMode { Normal, Harmonics };
template <> inline constexpr NString NEnumNames<NSignalGeneratorMode>[] = {"Normal", "Harmonics"};
