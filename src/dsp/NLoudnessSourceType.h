#pragma once

#include "core/NEnumNames.h"

/** How the level of a signal is measured. */
enum class NLoudnessSourceType { Loudness, RMS, Peak, Follower };
template <>
inline constexpr const char* NEnumNames<NLoudnessSourceType>[] = {"Loudness", "RMS", "Peak", "Follower"};
