#pragma once

#include <array>
#include <span>
#include <vector>

#include "dsp/NForEachPiece.h"
#include "vector/NBiquadLanes.h"

/** Weights sound by how loud people hear each frequency, as ITU-R BS.1770 says. */
class NKWeighting {
public:
    using Piece = std::array<float, NLongestPiece>;

    /** Channels go on from where they are. */
    void Setup(double sampleRate, int channelCount);

    /** Forgets all samples so far. */
    void Reset();

    /** Weights up to NLongestPiece samples of each channel. The result stays until the next call. */
    std::span<const Piece> Process(std::span<const float* const> channels, int start, int count);

private:
    using Filters = NBiquadLanes<2>;  // for two channels at once
    struct Pair {
        Filters::History shelf, lowCut;
    };
    void Filter(Pair& pair, const float* const (&sources)[2], float* const (&destinations)[2], int count);

    Filters shelf_, lowCut_;
    std::vector<Pair> pairs_;
    std::vector<Piece> weighted_;
};
