#pragma once

#include <optional>

#include "core/NString.h"

class NControl;

/** Has the user name a new preset, at first with its number. Nothing when it is cancelled. */
std::optional<NString> NAskPresetName(NControl& owner, int number);
