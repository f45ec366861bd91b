#pragma once

#include "core/NEnumNames.h"

/** Which channels are processed. Stored texts say "Mono" for the middle and "Stereo" for the sides. */
enum class NChannelMode { LeftAndRight, Left, Right, Mid, Side, MidAndSide, LeftAndInvertedRight, Surround };
template <>
inline constexpr const char* NEnumNames<NChannelMode>[] = {
    "Left + Right", "Left", "Right", "Mono", "Stereo", "Mono + Stereo", "Left + Right (neg)", "Surround"};
