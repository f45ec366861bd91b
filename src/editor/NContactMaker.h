#pragma once

#include "net/NNoteSubmission.h"

class NTarvikAudioEffectPlugin;
class NWindow;

/** Lets the user write to the makers. A note that is not taken can be changed and sent again. */
void NContactSupport(NWindow& editor, const NNoteService& service);

/** Lets the user propose the present settings as a preset for all. */
void NSendPreset(NWindow& editor, NTarvikAudioEffectPlugin& plugin, const NNoteService& service);
