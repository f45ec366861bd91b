#pragma once

#include "dsp/NSoundMemory.h"
#include "plugin/NBlockProcessing.h"

/** Keeps what comes in while the plug-in is set up. The processing catches up on it before the next block. */
class NMissedSound {
public:
    /** Inputs may come in several groups, which are all as large. */
    NMissedSound(int groupCount, int groupSize);

    /** The host uses so many channels of each group. */
    void Add(const NAudioBlock& block, int usedChannelCount);
    void CatchUp(NBlockProcessing& processing, const NTransport& transport);
    void Forget() { count_ = 0; }

private:
    /** Takes much less time than a block lasts. What came before has left all delays by then. */
    static constexpr int most = 1024;

    struct Channel {
        NSoundMemory memory;
        std::array<float, most> sound;
    };

    const int groupSize_;
    std::vector<Channel> channels_;
    std::vector<const float*> inputs_;
    int count_ = 0;
};
