#pragma once

#include <array>
#include <span>

#include "core/NLock.h"
#include "dsp/NEnvelope.h"
#include "dsp/NFFTContext.h"
#include "dsp/NGaussianKernel.h"
#include "dsp/NSignalGeneratorMode.h"
#include "dsp/NStepSequence.h"
#include "values/NLastPreset.h"

class NHarmonicsRandom;

/** What a signal generator computes its period from. Depths, levels and phases are shares of a whole. */
struct NSignalGeneratorSettings {
    static constexpr int mostHarmonics = 256;
    static constexpr int addedHarmonics = 7;  // the second to the eighth

    NSignalGeneratorSettings();

    NSignalGeneratorMode mode = NSignalGeneratorMode::Normal;
    NLastPreset lastPreset;

    // In normal mode, layers over each other: a mix of basic shapes, a curve, steps, a custom sample.
    double shape = 5;  // counts the basic shapes; fractions mix two neighbours
    NEnvelope envelope;
    double envelopeDepth = 0;
    NStepSequence steps;
    double stepDepth = 0;
    std::vector<float> customSample;  // one period, or empty
    double customSampleDepth = 0;

    // What is done to the layers, in this order.
    double phase = 0, skew = 0, fullSkew = 0;                // from -1 to 1
    double halve = 0;                                        // moves the middle of the period, from -1 to 1
    std::array<double, addedHarmonics> harmonicLevels = {};  // from -1 to 1
    std::array<double, addedHarmonics> harmonicPhases = {};
    bool usesTransform = false, usesAmplitudeTransform = false;
    NEnvelope transform;  // from a position in the period to the one that is played there
    double smoothness = 0;
    NEnvelope amplitudeTransform;  // from a sample to the one that takes its place

    // In harmonic mode, what the harmonics from the fundamental on are.
    int harmonicCount = 32;
    std::array<float, mostHarmonics> magnitudes = {1};  // square roots of the levels
    std::array<float, mostHarmonics> phases = {};

    // What GenerateHarmonics draws them from.
    double harmonicity = 0.5;  // -1 prefers dissonant harmonics, 1 consonant ones
    double slope = -0.5;       // -1 is dark, 1 bright
    double fullness = 0.5;     // the share of harmonics that are there
    double fundamentalMinimum = 0.75;
    std::uint64_t seed;
    double sampleRatio = 1;       // the share of the harmonics that the source sample has
    double samplePosition = 0.2;  // where in the source sample they are taken from
    NString sampleFilePath;
    double sharpen = 0;  // from -1 to 1
    double noise = 0, clean = 0, compress = 0, harmonize = 0;

    /** Saves or loads what the mode uses. */
    void Store(const NXMLStoreContext& context);

private:
    void StoreShape(const NXMLStoreContext& context);
    void StoreHarmonics(const NXMLStoreContext& context);
};

/**
 * Renders one period of a signal, which its readers repeat at a rate of their own. Where several threads use
 * it, they change its settings and read its period under its lock.
 *
 *     NSignalGenerator generator;
 *     generator.shape = 4.5;
 *     generator.Generate();
 *     const float sample = generator.Period()[position];
 */
class NSignalGenerator : public NSignalGeneratorSettings {
public:
    static constexpr int periodLength = 8192;

    NSignalGenerator() { Generate(); }
    explicit NSignalGenerator(const NSignalGeneratorSettings& settings) : NSignalGeneratorSettings(settings) {
        Generate();
    }

    NSynchronizer& Lock() const { return lock_; }

    /** Renders the period. Has to follow changes of the settings. */
    void Generate();

    /** The first sample stands at the end once more, for those who interpolate. */
    std::span<const float> Period() const { return period_; }

    /** Squeezes a sound into the period that serves as a layer. Throws when it is empty. */
    void SetCustomSample(std::span<const float> sound);

    /** Takes over the harmonics of a period, in harmonic mode. */
    void SetHarmonicsFromWaveform(std::span<const float, periodLength> waveform);
    /** Takes over the harmonics of what the generator renders now. */
    void ConvertShapeToHarmonics();

    /** Moves the settings of GenerateHarmonics by up to the amount. An amount of 1 draws them all anew. */
    void RandomizeHarmonicsGenerator(double amount);

    /**
     * Draws harmonics from the settings, and takes some from the source sample. Generate renders them. They
     * stay as they are while the file of the source sample is missing.
     */
    void GenerateHarmonics();

    /** The sound of `sampleFilePath`, which somebody else has to load; null without one. */
    std::shared_ptr<const std::vector<float>> sourceSample;
    double sourceSampleRate = 44100;

    /** The period that was found in the source sample. Empty when there was none. */
    std::span<const float> SourcePeriod() const { return sourcePeriod_; }
    /** What people are told of the source sample. */
    const NString& SourceReport() const { return sourceReport_; }

    void SaveToXML(NXMLItem& item);
    /** Changes nothing when it throws. */
    void LoadFromXML(NXMLItem& item);

private:
    using Samples = std::vector<float>;

    void RenderShape();
    Samples MixLayers() const;
    void Transform(Samples& signal) const;
    void RenderHarmonics();
    void MeasureHarmonics(std::span<const float, periodLength> waveform);
    bool MeasureSourceSample();
    void DrawHarmonics(NHarmonicsRandom& random, double share);
    void ProcessHarmonics(NHarmonicsRandom& random);

    mutable NLock lock_;
    std::array<float, periodLength + 1> period_ = {};
    NGaussianKernel smoothing_;
    NFFTContext fft_;
    Samples sourcePeriod_;
    NString sourceReport_;
};
