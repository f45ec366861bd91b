#pragma once

#include "core/NEnumNames.h"

/** Which way from its value a controller moves a parameter. */
enum class NRangeMode { UpAndDown, FullRange, UpOnly, DownOnly, Interval };
template <>
inline constexpr const char* NEnumNames<NRangeMode>[] = {"Up and down", "Full range", "Up only", "Down only",
                                                         "Interval"};
