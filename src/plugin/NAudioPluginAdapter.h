#pragma once

#include <array>
#include <cstdint>

/** What a host adapter does for the plug-in that it carries. Nothing is asked under a lock of the plug-in. */
class NAudioPluginAdapter {
public:
    // From BeginTouch to EndTouch, the host records what the user does in place of what it plays.
    virtual void BeginTouch(int index) = 0;
    virtual void EndTouch(int index) = 0;
    /** A parameter was changed in the plug-in: here its position from 0 to 1. Comes only within a touch. */
    virtual void SendAutomation(int index, double value) = 0;
    /** The user has switched the bypass. This is a touch by itself. */
    virtual void SendBypassAutomation(bool isBypassed) = 0;

    /**
     * The plug-in has another latency than the host knows. False when there is nobody to tell. Never on the
     * audio thread.
     */
    virtual bool ReportLatency() = 0;

    /** A state keeps more than parameters, and the user has changed it: the host should offer to save it. */
    virtual void ReportNewState() = 0;

    /** On the audio thread: a message for the block that is being processed. */
    virtual void GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message) = 0;

    /** Asks for another size of the editor's window. False when the host declines. */
    virtual bool ChangeEditorSize(int width, int height) = 0;

    /** After NAudioPlugin::RequestDeferredWork: what the adapter itself has left for later. */
    virtual void DoDeferredWork() {}

protected:
    ~NAudioPluginAdapter() = default;
};
