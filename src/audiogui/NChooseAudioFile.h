#pragma once

#include "gui/dialogs/NFileDialog.h"

/** Asks for a sound file. Under the same name the dialog opens where it was left. */
std::optional<NString> NChooseAudioFile(NControl& owner, const NString& dialogName, const NString& title);
