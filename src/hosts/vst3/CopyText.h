#pragma once

#include <algorithm>

#include "core/NString.h"
#include "pluginterfaces/vst/vsttypes.h"

/** Copies what fits into a host's buffer, with a zero behind it. */
inline void CopyText(Steinberg::Vst::String128 destination, const NString& text) {
    constexpr int mostCharacters = 127;
    const NString part = text.Mid(0, mostCharacters);
    *std::ranges::copy(part, destination).out = 0;
}
