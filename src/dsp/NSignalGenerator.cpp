#include "dsp/NSignalGenerator.h"

#include <algorithm>

#include "core/NRandom.h"
#include "core/NRound.h"
#include "core/NScopedLock.h"
#include "dsp/NEnvelopeComputer.h"
#include "dsp/NSignalGeneratorShapes.h"
#include "vector/FloatRoutines.h"

static constexpr int length = NSignalGenerator::periodLength;

NSignalGeneratorSettings::NSignalGeneratorSettings() : seed(NNextGeneratorSeed()) {
    using Point = NEnvelope::ControlPoint;
    constexpr std::uint8_t ends = Point().flags | Point::FixesX | Point::FixesY;
    envelope.minY = -1;
    envelope.points = {
        {.x = 0, .flags = ends}, {.x = 0.25, .y = 1}, {.x = 0.75, .y = -1}, {.x = 1, .flags = ends}};
    transform.AddBoundaryPoints(0, 1);
    amplitudeTransform.minX = amplitudeTransform.minY = -1;
    amplitudeTransform.AddBoundaryPoints(-1, 1);
}

void NSignalGenerator::Generate() {
    const NScopedLock guard(lock_);
    if (mode == NSignalGeneratorMode::Harmonics)
        RenderHarmonics();
    else
        RenderShape();
    period_[length] = period_[0];
}

void NSignalGenerator::RenderShape() {
    Samples signal = MixLayers();
    Transform(signal);
    if (smoothness > 0) {
        smoothing_.SetWidth(smoothness * 256);
        smoothing_.Apply(signal.data(), length);
    }
    const float peak = NMaxAbsFloats(signal.data(), length);
    NCopyScaledFloats(period_.data(), signal.data(), length, 1 / std::max(peak, 0.1f));

    if (!usesAmplitudeTransform) return;
    NEnvelopeComputer curve;
    curve.Prepare(amplitudeTransform);
    curve.Map(period_.data(), length);
}

// Layers

std::vector<float> NSignalGenerator::MixLayers() const {
    Samples signal(length), layer(length);
    const auto mix = [&](const Samples& upper, double depth, double gain) {
        NMixFloats(signal.data(), signal.data(), upper.data(), length, static_cast<float>(1 - depth),
                   static_cast<float>(gain));
    };

    const NShapeMorph morph(shape);
    signal = NGetBasicShapes()[morph.lower].samples;
    mix(NGetBasicShapes()[morph.lower + 1].samples, morph.upperShare, morph.upperShare);

    if (envelopeDepth > 0) {
        NEnvelopeComputer curve;
        curve.Prepare(envelope);
        curve.Compute(layer.data(), 0, 1.0 / length, length);
        mix(layer, envelopeDepth, envelopeDepth);
    }
    const bool hasCustomSample = !customSample.empty() && customSampleDepth > 0;
    if (stepDepth > 0) {
        // The depth already lowers the steps, and counts twice unless they lie on nothing but the curve.
        const bool countsOnce = envelopeDepth >= 1 && !hasCustomSample;
        steps.Render(layer, stepDepth);
        mix(layer, stepDepth, countsOnce ? 1 : stepDepth);
    }
    if (hasCustomSample) mix(customSample, customSampleDepth, customSampleDepth);
    return signal;
}

// Transformations

/** The value at a position between two samples of a signal that repeats. */
static double ReadPeriod(const std::vector<float>& signal, double position) {
    const double below = std::floor(position), share = position - below;
    const auto index = static_cast<std::int64_t>(below);
    return (1 - share) * signal[index & (length - 1)] + share * signal[(index + 1) & (length - 1)];
}

/** Plays the period at other places. The curve tells for each place from 0 to 1 which one is heard there. */
template <class Curve> static void Warp(std::vector<float>& signal, Curve curve) {
    const std::vector<float> source = signal;
    for (int i = 0; i < length; ++i)
        signal[i] = static_cast<float>(ReadPeriod(source, curve(i / (length - 1.0)) * (length - 1)));
}

static void Skew(std::vector<float>& signal, double amount) {
    const double slope = std::pow(3, amount);  // at both ends of a curve from 0 to 1
    Warp(signal, [=](double x) { return x * (slope + x * (3 - 3 * slope + x * (2 * slope - 2))); });
}

static void SkewFully(std::vector<float>& signal, double amount) {
    const double exponent = std::pow(10, std::abs(amount));
    if (amount > 0)
        Warp(signal, [=](double x) { return std::pow(x, exponent); });
    else
        Warp(signal, [=](double x) { return 1 - std::pow(1 - x, exponent); });
}

/** Stretches one half of the period and squeezes the other. */
static void MoveMiddle(std::vector<float>& signal, double amount) {
    constexpr int half = length / 2;
    const int middle = half + static_cast<int>((half - 2) * amount);
    const std::vector<float> source = signal;
    NResampleLinearFloats(signal.data(), middle, source.data(), half);
    NResampleLinearFloats(signal.data() + middle, length - middle, source.data() + half, half);
}

/** The signal itself, played faster, is what each harmonic adds. */
static void AddHarmonics(std::vector<float>& signal, std::span<const double> levels,
                         std::span<const double> phases) {
    const std::vector<float> source = signal;
    for (std::size_t index = 0; index < levels.size(); ++index) {
        if (levels[index] == 0) continue;
        const double start = phases[index] * length;
        const double speed = static_cast<double>(index) + 2;
        for (int i = 0; i < length; ++i)
            signal[i] += static_cast<float>(levels[index] * ReadPeriod(source, start + i * speed));
    }
}

void NSignalGenerator::Transform(Samples& signal) const {
    const int delay = static_cast<int>(NRound(phase * length)) & (length - 1);
    std::ranges::rotate(signal, signal.end() - delay);
    if (skew != 0) Skew(signal, skew);
    if (fullSkew != 0) SkewFully(signal, fullSkew);
    if (halve != 0) MoveMiddle(signal, halve);
    AddHarmonics(signal, harmonicLevels, harmonicPhases);
    if (!usesTransform) return;

    NEnvelopeComputer curve;
    curve.Prepare(transform);
    const std::vector<float> source = signal;
    for (int i = 0; i < length; ++i)
        signal[i] = static_cast<float>(ReadPeriod(source, curve.GetValue(i / (length - 1.0)) * length));
}

void NSignalGenerator::SetCustomSample(std::span<const float> sound) {
    if (sound.empty()) throw NException("The sample is empty.");
    Samples period(length);
    for (std::size_t i = 0; i < period.size(); ++i) {
        const float sample = sound[i * sound.size() / length];
        period[i] = std::isfinite(sample) ? sample : 0;  // files of floats may hold anything
    }
    const float peak = NMaxAbsFloats(period.data(), length);
    if (peak > 1e-8f) NScaleFloats(period.data(), length, 1 / peak);
    const NScopedLock guard(lock_);
    customSample = std::move(period);
}

void NSignalGenerator::SaveToXML(NXMLItem& item) {
    const NScopedLock guard(lock_);
    Store(NSaveTo(item));
}

void NSignalGenerator::LoadFromXML(NXMLItem& item) {
    const NScopedLock guard(lock_);
    NSignalGeneratorSettings loaded = *this;
    loaded.Store(NLoadFrom(item));
    if (loaded.sampleFilePath != sampleFilePath) sourceSample.reset();
    static_cast<NSignalGeneratorSettings&>(*this) = std::move(loaded);
    Generate();
}
