#pragma once

#include "core/NEnumNames.h"

/** What the parameters are shown as. */
enum class NEditorMode { Sliders, Knobs, Buttons };
template <> inline constexpr const char* NEnumNames<NEditorMode>[] = {"Sliders", "Knobs", "Buttons"};
