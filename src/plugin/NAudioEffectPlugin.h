#pragma once

#include <optional>

#include "plugin/NPlugin.h"

/** An effect for sound. */
class NAudioEffectPlugin : public NPlugin {
public:
    std::int64_t Dispatch(NEffectOpcode opcode, NHostCallParams& arguments) override;

    void Prepare(int channelCount, double sampleRate) {
        SetChannelsAndSampleRate(channelCount, sampleRate);
        ApplySettings();
    }
    /** The rate is that at which the effect works. ApplySettings follows. */
    virtual void SetChannelsAndSampleRate(int channelCount, double sampleRate) = 0;

    /** What the detectors have reached. Prepare begins anew, but sound may go on from these levels. */
    virtual std::vector<double> GetLevels() const { return {}; }
    virtual void SetLevels(const std::vector<double>&) {}

    /**
     * By what factor ApplySettings has made the output louder since the last Process; 0 when a wholly other
     * sound comes. The effect gets so much louder at once: who asks makes up for it.
     */
    virtual double TakeGainJump() { return 1; }

    /**
     * What output gain, in decibels, makes the output as loud as the input, as far as both were heard with an
     * open editor and automatic gain. Nothing where that is not known.
     */
    virtual std::optional<double> FindOutputGain() { return {}; }

    /** Whether somebody behind the effect keeps its output as loud as its input. */
    bool hasAutomaticGain = false;

    /** False while sound that was heard before fills filters and delays again: meters leave it out. */
    bool isMetered = true;

    /** Forgets the highest levels so far: somebody has changed settings, or loaded others. On any thread. */
    virtual void ResetMeters() {}

    /** Forgets what it has measured of the track: the settings are for another one. */
    virtual void ForgetTrack() {}

    /** Whether the channels are mid and side: half the sum of left and right, and half the difference. */
    bool hearsMidAndSide = false;

    /** The most samples that Process gets at once. */
    static constexpr int longestBlock = 1024;

    /** The inputs are never the outputs. */
    virtual void Process(const NTransport& transport, const float* const* inputs, float* const* outputs,
                         int sampleCount) = 0;
    /** Lets what the effect measures go on through silence. */
    virtual void ProcessSilence(int) {}

    /** Whether nothing is left to hear once the inputs are silent. */
    virtual bool IsTailSilent() { return true; }
    /** In samples at the effect's own rate. */
    virtual int GetLatency() { return 0; }
    /** How long sound goes on after the input, in samples at the effect's own rate; -1 for ever. */
    virtual int GetTailSize() { return 0; }

    /** Shows the latest measurements. On the GUI thread, as long as there is an editor. */
    virtual void ProcessUpdate() {}
    /** Shows the channels that there are now. */
    virtual void RefreshDisplay() {}
};
