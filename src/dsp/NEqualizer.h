#pragma once

#include <optional>

#include "dsp/NEqualizerBand.h"

/** Six bands, a low cut and a high cut. What is changed here counts after the next Update. */
class NEqualizer {
public:
    static constexpr int bandCount = 6;

    template <class Slope> struct Cut {
        double x;  // the decimal logarithm of the frequency in hertz
        Slope slope = static_cast<Slope>(1);
    };
    /** A small part of the sound that the user listens to. */
    struct Listening {
        double frequency, width;
    };

    /** Changes nothing. The bands stand at even distances, and only the fourth is on. */
    NEqualizer();

    std::array<NEqualizerBand, bandCount> bands;
    std::optional<Cut<NHighPassSlope>> lowCut;
    std::optional<Cut<NLowPassSlope>> highCut;
    double gainScale = 1;  // factor on the decibels of all bands; at 0 only the cuts are left

    bool autoListens = false;  // the selected band is heard alone
    int selectedBand = -1;
    std::optional<Listening> listening;
    NXMLItem areas{"Areas"};  // frequency ranges that the editor marks

    /** Not while sound runs through it. */
    void Update(double sampleRate);
    double SampleRate() const { return sampleRate_; }

    using Bands = NAudioFilters::FilterBank<bandCount*(1 + NEqualizerBand::harmonicCount)>;
    using CutBank = NAudioFilters::FilterBank<10>;
    const Bands& BandSections() const { return bandSections_; }
    const CutBank& LowCutSections() const { return lowCutSections_; }
    const CutBank& HighCutSections() const { return highCutSections_; }

    /** Whether the user listens to a part of the sound. */
    bool IsSolo() const { return isSolo_; }

    /** What all sections do together at a frequency, or the solo alone, in decibels. */
    double GetGainDb(double frequency) const;

    /** What the filters keep of one channel's past. */
    struct State {
        Bands::State bands;
        CutBank::State lowCut, highCut, solo;
    };
    /** The destination may be the source. */
    void Process(State& state, float* destination, const float* source, int count) const;
    /** Passes what the user listens to, or did last. */
    void ProcessSolo(State& state, float* destination, const float* source, int count) const;

    /** Bands that an item lacks are off after loading. */
    void Store(const NXMLStoreContext& context);

private:
    bool IsHeard(const NEqualizerBand& band) const { return band.isEnabled && gainScale > 0; }
    void UpdateSolo();
    void AddSection(NAudioFilters::FilterType type, double gainDb, double frequency, double q);
    void AddBand(const NEqualizerBand& band);
    void AddSoloBand(const NEqualizerBand& band);

    double sampleRate_ = 48000;
    Bands bandSections_;
    CutBank lowCutSections_, highCutSections_, soloSections_;
    bool isSolo_ = false;
};
