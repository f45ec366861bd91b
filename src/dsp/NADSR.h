#pragma once

#include "dsp/NEnvelopeComputer.h"

/** A curve that rises when a note begins, falls to a level that it keeps, and ends after the note. */
class NADSR {
public:
    // In seconds.
    double delay = 0, attack = 0.01, hold = 0, decay = 0.1, release = 0.1;

    double sustain = 0.5;                                      // the level that is kept, from 0 to 1
    double smoothing = 0;                                      // of the corners, from 0 to 1
    double attackShape = 0, decayShape = 0, releaseShape = 0;  // from -1 to 1
    double timeScale = 1;                                      // factor from the curve's positions to seconds

    // Whose curves the attack and the release may take, without a delay, a hold and a decay.
    bool usesOwnShapes = false;
    NEnvelope attackCurve, releaseCurve;

    /** Has to follow each change. */
    void Update();

    const NEnvelope& Envelope() const { return envelope_; }
    /** At a position after the start. The level is kept for a twentieth of a second. */
    double GetValue(double position) { return computer_.GetValue(position); }

private:
    void Build();
    void Join();

    NEnvelope envelope_;
    NEnvelopeComputer computer_;
};
