#pragma once

#include <memory>

#include "presets/NPresetManager.h"

class NTarvikAudioEffectPlugin;

/** The presets of a plug-in, which are at first those that come with it. */
std::unique_ptr<NPresetManager> NMakePluginPresets(NTarvikAudioEffectPlugin& plugin);
