#pragma once

struct NMIDIEvent;

/** The editor of a plug-in, as far as the plug-in has something to tell it. All on the GUI thread. */
class NPluginEditor {
public:
    virtual ~NPluginEditor() = default;

    /** The host, or something that is played, has moved a parameter. */
    virtual void ShowParameter(int index) = 0;

    /** Settings were loaded, or there are other channels: anything may have changed. */
    virtual void ShowAll() = 0;

    /** A controller was moved or a note played, which the user may want to assign. */
    virtual void ShowMIDI(const NMIDIEvent& event) = 0;
};
