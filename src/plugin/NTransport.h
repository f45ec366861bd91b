#pragma once

/** Where the host is in the song. Positions are in quarter notes, and -1 where there is nothing to tell. */
struct NTransport {
    double tempo = 120;  // in beats per minute
    double position = 0;
    double barStart = 0;
    int numerator = 4;  // of the time signature
    int denominator = 4;
    double cycleStart = -1;
    double cycleEnd = -1;
    bool isPlaying = false;
};
