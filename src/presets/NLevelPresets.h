#pragma once

class NTarvikAudioEffectPlugin;
class NControl;
class NPresetManager;

/** Makes all presets as loud as what plays, and shows how far it is. Takes some seconds for each. */
void NLevelPresets(NControl& owner, NTarvikAudioEffectPlugin& plugin, NPresetManager& presets);
