#pragma once

#include <array>
#include <span>

#include "dsp/NFFTContext.h"
#include "dsp/NSignalWindow.h"

struct NPitchDetectorSettings {
    double lowestFrequency = 50, highestFrequency = 2000;  // of the pitches that are reported
    double threshold = 0;         // of the strongest bin, for a full-scale sine at about 0.5; 0 lets all pass
    double confirmationTime = 0;  // in seconds, how long a pitch must last before it is reported
    double agility = 1;           // below 1, a smaller one lets the reported pitch move more slowly
};

/**
 * Finds the fundamental frequency of a sound with one voice.
 *
 *     NPitchDetector detector(sampleRate);
 *     detector.Feed(samples);
 *     const double frequency = detector.Pitch();
 */
class NPitchDetector {
public:
    explicit NPitchDetector(double sampleRate, const NPitchDetectorSettings& settings = {});

    /** Goes on where the last call ended. Allocates nothing. */
    void Feed(std::span<const float> samples);

    /** In Hz. 0 until a pitch is found. */
    double Pitch() const { return pitch_; }

private:
    static constexpr int frameLength = 4096, hop = frameLength / 2, binCount = frameLength / 2;
    using Bins = std::array<float, binCount>;

    void AnalyzeFrame();
    double MeasureFrequency(int bin) const;
    int FindFundamental();
    int FindStrongest(int from) const;
    int MultiplyHarmonics(int strongest);
    int PreferLowerOctave(int bin) const;
    void Confirm(double frequency);
    void Report(double frequency);

    const NPitchDetectorSettings settings_;
    const double binWidth_;             // in Hz
    const int lowestBin_, highestBin_;  // the search ends before the highest one
    const int framesToConfirm_;
    double mostChange_ = 0;  // how far the decimal logarithm may move from report to report

    NSignalWindow window_;
    NFFTContext fft_;
    std::array<float, frameLength> frame_, spectrum_;
    int position_ = 0;  // the next sample's place in the frame
    Bins magnitudes_, phases_ = {}, lastPhases_;
    Bins scores_;  // how much each bin looks like the fundamental

    double pitch_ = 0, candidate_ = 0;
    int framesLeft_ = 0;  // before the candidate is reported
};
