#pragma once

#include "core/NEnumNames.h"

/** What the parameters are shown as. */
enum class NEditorMode { Sliders, Knobs, Buttons };
template <> inline constexpr NString NEnumNames<NEditorMode>[] = {"Sliders", "Knobs", "Buttons"};
