#pragma once

#include "core/NEnumNames.h"

/** How a played note moves a parameter. */
enum class NNoteControllerMode { Linear, Logarithmic, OnOff, OnOffAllOctaves, Switch, SwitchAllOctaves };
template <>
inline constexpr const char* NEnumNames<NNoteControllerMode>[] = {
    "Linear", "Logarithmic", "On/Off", "On/Off (all octaves)", "Switch", "Switch (all octaves)"};
