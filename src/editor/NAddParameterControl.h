#pragma once

#include "gui/controls/NContainer.h"
#include "plugin/NAudioPlugin.h"
#include "plugin/NEditorMode.h"

/**
 * Adds what the user edits a parameter with to a form, and its name. OnNotify of the control tells of his
 * changes, and its Actualise shows those of others. Both have to live as long.
 */
NControl& NAddParameterControl(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter,
                               NEditorMode mode);
