#include <algorithm>

#include "core/NFormat.h"
#include "dsp/NSignalGenerator.h"
#include "vector/FloatRoutines.h"

template <class... Values> static void Clamp(double minimum, double maximum, Values&... values) {
    ((values = std::clamp(values, static_cast<Values>(minimum), static_cast<Values>(maximum))), ...);
}

/** What is loaded stays as it is where the item has no such sub-item. */
static void StoreEnvelope(const NXMLStoreContext& context, const NString& name, NEnvelope& envelope) {
    if (context.isStoring || context.item.FindSubItem(name)) envelope.Store(context.In(name));
}

/** Files may hold anything, also numbers that are none. */
static void StoreBinary(const NXMLStoreContext& context, std::span<float> values, float minimum) {
    const NWritableBytes bytes(reinterpret_cast<std::uint8_t*>(values.data()), values.size_bytes());
    if (context.isStoring) return context.item.SetBinaryData(bytes, NBinaryForm::Compressed);
    context.item.GetBinaryData(bytes, NBinaryForm::Compressed);
    NClampFloats(values.data(), static_cast<int>(values.size()), minimum, 1);
}

void NSignalGeneratorSettings::Store(const NXMLStoreContext& context) {
    if (!context.isStoring) mode = NSignalGeneratorMode::Normal;
    context.Store("Mode", mode);
    lastPreset.Store(context);
    if (mode == NSignalGeneratorMode::Normal)
        StoreShape(context);
    else
        StoreHarmonics(context);
}

// Normal mode

static void StoreSteps(const NXMLStoreContext& context, NSignalGeneratorSettings& settings) {
    NStepSequence& steps = settings.steps;
    if (context.isStoring) context.item.subItems.clear();
    context.Store("StepItemCount", steps.count);
    context.Store("StepDepth", settings.stepDepth);
    context.Store("StepBaseLowest", steps.startsAtLowest, true);
    Clamp(1, steps.mostSteps, steps.count);
    Clamp(0, 1, settings.stepDepth);
    steps.StoreSteps(context, steps.count);
    for (float& level : steps.levels) Clamp(-1, 1, level);
}

static void StoreCustomSample(const NXMLStoreContext& context, NSignalGeneratorSettings& settings) {
    const NString name = "CustomSample";
    if (context.isStoring) {
        context.item.DeleteSubItemsNamed(name);
        if (settings.customSample.empty()) return;
    } else if (!context.item.FindSubItem(name)) {
        settings.customSample.clear();
        settings.customSampleDepth = 0;
        return;
    }
    const NXMLStoreContext sample = context.In(name);
    sample.Store("Depth", settings.customSampleDepth);
    Clamp(0, 1, settings.customSampleDepth);
    settings.customSample.resize(NSignalGenerator::periodLength);
    StoreBinary(sample, settings.customSample, -1);
}

static void StoreTransformations(const NXMLStoreContext& context, NSignalGeneratorSettings& settings) {
    context.Store("Phase", settings.phase, 0);
    context.Store("Skew", settings.skew, 0);
    context.Store("FullSkew", settings.fullSkew, 0);
    context.Store("Halve", settings.halve, 0);
    Clamp(-1, 1, settings.phase, settings.skew, settings.fullSkew, settings.halve);
    for (int i = 0; i < settings.addedHarmonics; ++i) {
        double &level = settings.harmonicLevels[i], &phase = settings.harmonicPhases[i];
        context.Store(NFormatText("Harmonic{0}", i + 2), level, 0);
        context.Store(NFormatText("HarmonicPhase{0}", i + 2), phase, 0);
        Clamp(-1, 1, level);
        Clamp(0, 1, phase);
    }
    context.Store("TransformEnable", settings.usesTransform, false);
    context.Store("AmplitudeTransformEnable", settings.usesAmplitudeTransform, false);
    StoreEnvelope(context, "Transform", settings.transform);
    StoreEnvelope(context, "AmplitudeTransform", settings.amplitudeTransform);
}

void NSignalGeneratorSettings::StoreShape(const NXMLStoreContext& context) {
    context.Store("value", shape);
    context.Store("Smoothness", smoothness);
    if (!context.isStoring) envelopeDepth = 0;
    context.Store("EnvelopeDepth", envelopeDepth);
    Clamp(0, 15, shape);
    Clamp(0, 1, smoothness, envelopeDepth);

    StoreEnvelope(context, "Envelope", envelope);
    if (context.isStoring || context.item.FindSubItem("Step")) StoreSteps(context.In("Step"), *this);
    StoreCustomSample(context, *this);
    StoreTransformations(context.In("Operations"), *this);
}

// Harmonic mode

void NSignalGeneratorSettings::StoreHarmonics(const NXMLStoreContext& context) {
    const NXMLStoreContext harmonics = context.In("Harmonics");
    harmonics.Store("Count", harmonicCount);
    Clamp(0, mostHarmonics, harmonicCount);

    const std::span levels = std::span(magnitudes).first(harmonicCount);
    const std::span angles = std::span(phases).first(harmonicCount);
    if (context.isStoring || harmonics.item.FindSubItem("Magnitudes")) {
        StoreBinary(harmonics.In("Magnitudes"), levels, 0);
        StoreBinary(harmonics.In("Phases"), angles, 0);
    } else {  // older files
        harmonics.StoreFloats(levels, "X");
        harmonics.StoreFloats(angles, "Y");
        for (float& level : levels) Clamp(0, 1, level);
        for (float& angle : angles) Clamp(0, 1, angle);
    }

    harmonics.Store("Harmonicity", harmonicity);
    harmonics.Store("Slope", slope);
    harmonics.Store("Fullness", fullness);
    harmonics.Store("FundamentalMinimum", fundamentalMinimum);
    harmonics.Store("Seed", seed);
    harmonics.Store("SampleRatio", sampleRatio);
    harmonics.Store("SamplePosition", samplePosition);
    harmonics.Store("SampleFilePath", sampleFilePath);
    harmonics.Store("PostProcess.Sharpen", sharpen, 0);
    harmonics.Store("PostProcess.Noise", noise, 0);
    harmonics.Store("PostProcess.Clean", clean, 0);
    harmonics.Store("PostProcess.Compress", compress, 0);
    harmonics.Store("PostProcess.Harmonize", harmonize, 0);
    Clamp(-1, 1, harmonicity, slope, sharpen);
    Clamp(0, 1, fullness, fundamentalMinimum, sampleRatio, samplePosition, noise, clean, compress, harmonize);
}
