#pragma once

#include <memory>

#include "presets/NPresetManager.h"

class NAudioPlugin;
class NTarvikAudioEffectPlugin;

/** The presets of a plug-in, which are at first those that come with it. */
std::unique_ptr<NPresetManager> NMakePluginPresets(NTarvikAudioEffectPlugin& plugin);

/**
 * Presets for one group of parameters, which begins with that of an index. The kind names their file, which
 * like groups can share.
 */
std::unique_ptr<NPresetManager> NMakeGroupPresets(NAudioPlugin& plugin, int group, NString kind,
                                                  NLastPreset& lastPreset);
