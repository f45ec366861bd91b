#pragma once

#include "core/NLock.h"
#include "dsp/NLoudnessDistribution.h"

/**
 * Analyses the levels of incoming sound, and finds a compression that brings them closer together. Sound
 * never waits for it: what comes in while another thread is at work here is not counted.
 */
class NLoudnessDistributionProcessor {
public:
    mutable NLock lock;  // held by all who use it while sound comes in

    /** With attacks from 1 ms to 1 s. */
    NLoudnessDistributionProcessor();

    std::array<NLoudnessDistribution, 4> analyses;
    int primary = 0;  // the one that compression goes by
    bool isEnabled = false;

    double requestedRangeDb = 15;
    double rangeHeight = 0.5;  // how frequent levels must be, from 0 to 1, to count for the range

    void Setup(double sampleRate);
    void Process(const float* const* channels, int channelCount, int count);
    void Reset();

    struct Compression {
        double thresholdDb = 0, ratio = 1;
        double attack = 0, release = 0, rmsLength = 0;  // in seconds, for the primary analysis
    };
    /** Throws when the primary analysis has not heard enough. */
    Compression FindCompression();

    /** What is stored of it, which is quick to copy. */
    struct Record {
        bool isEnabled = false;
        int primary = 0;
        std::array<NLoudnessDistribution::Record, 4> analyses;

        /** Switched on, it begins anew. */
        void Switch(bool isOn);
        void Store(const NXMLStoreContext& context);
    };
    Record GetRecord() const;
    void SetRecord(const Record& record);
    /** Takes over what another one has a record for, and is set up. */
    void Exchange(NLoudnessDistributionProcessor& other);
};
