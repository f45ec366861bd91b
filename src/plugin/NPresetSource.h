#pragma once

/** The presets of an object, where it turns to them by itself. Not for the audio thread. */
class NPresetSource {
public:
    virtual ~NPresetSource() = default;

    /** Loads the preset that stands so many places after the current one. False when there is none. */
    virtual bool LoadPresetByOffset(int offset) = 0;

    /** Loads a mix of several presets. Returns 0 when there are too few. */
    virtual int LoadRandomMix() = 0;
};
