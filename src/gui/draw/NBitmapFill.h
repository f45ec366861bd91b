#pragma once

#include "core/NEnumNames.h"

/** How a bitmap fills a rectangle of another size. */
enum class NBitmapFill : std::uint8_t { Stretch, HPattern, VPattern, Pattern };
template <>
inline constexpr const char* NEnumNames<NBitmapFill>[] = {"Stretch", "HPattern", "VPattern", "Pattern"};
template <> inline constexpr const char* NStrictEnumName<NBitmapFill> = "NBitmapFill";
