#pragma once

#include "plugin/NTransport.h"

/** Passes the transport of a host on to the plug-in, without what hosts tell inexactly. */
class NHostTransport {
public:
    explicit NHostTransport(NTransport& transport) : transport_(transport) {}

    /** Takes the nearest beat. The signature has to be there already. */
    void SetBarStart(double position);
    void SetCycle(double start, double end);
    /** With the position already there. Around a jump, the plug-in stays as it is for one block. */
    void SetPlaying(bool isPlaying);

private:
    NTransport& transport_;
    double lastPosition_ = 0;  // while playing
};
