#pragma once

#include "dsp/NEnvelopeComputer.h"
#include "dsp/NLevelScale.h"

/** The level that a compressor gives to a sound, over the one that it has. Both are natural logarithms. */
class NTransferCurve {
public:
    NTransferCurve() = default;
    /** From an envelope of amplitudes. Between its points, the curve runs as it does on the scale. */
    NTransferCurve(NEnvelope amplitudes, NLevelScale scale);

    /** Allocates nothing unless the envelope has more points than any before. */
    void Prepare(const NEnvelope& logarithms);

    double GetValue(double level);
    void Map(float* levels, int count);

private:
    NEnvelopeComputer computer_;
    NLevelScale scale_ = NLevelScale::Logarithm;
};
