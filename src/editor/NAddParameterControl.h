#pragma once

#include "gui/controls/NContainer.h"
#include "plugin/NAudioPlugin.h"
#include "plugin/NEditorMode.h"

/**
 * Adds the name of a parameter to a form, and the control that edits it. The control's OnNotify tells what
 * the user changes, and its Actualise shows what others have changed. The parameter has to live as long.
 */
NControl& NAddParameterControl(NContainer& form, NAudioPlugin& plugin, NEffectParameter& parameter,
                               NEditorMode mode);
