#pragma once

#include "core/NEnumNames.h"

/** How a bitmap fills a rectangle of another size. None is for pieces that have no room. */
enum class NBitmapFill : std::uint8_t { Stretch, HPattern, VPattern, Pattern, None };
template <>
inline constexpr const char* NEnumNames<NBitmapFill>[] = {"Stretch", "HPattern", "VPattern", "Pattern",
                                                          "None"};
template <> inline constexpr const char* NStrictEnumName<NBitmapFill> = "NBitmapFill";
