#pragma once

#include "presets/NPresetLibrary.h"

class NTarvikAudioEffectPlugin;

/**
 * Makes all presets of a plug-in as loud as their input, which has to play meanwhile. Who uses it waits after
 * each preset, and shows how far it is:
 *
 *     NPresetLeveller leveller(plugin, presets);
 *     while (leveller.PlayNext()) Play(leveller.playingMs);
 */
class NPresetLeveller {
public:
    static constexpr int playingMs = 5000;

    /** Switches automatic gain on. */
    NPresetLeveller(NTarvikAudioEffectPlugin& plugin, NPresetManager& presets);

    int GetPresetCount() const;
    /** How many have been played. */
    int GetPlayedCount() const { return playedCount_; }

    /** Stores the preset that has played with the gain it needs, and loads the next. False at the end. */
    bool PlayNext();

private:
    void StorePlayed();

    NTarvikAudioEffectPlugin& plugin_;
    NPresetLibrary library_;
    const NXMLItem* played_ = nullptr;
    int playedCount_ = 0;
};
