#include <algorithm>
#include <numbers>

#include "core/NFormat.h"
#include "core/NRandom.h"
#include "core/NRound.h"
#include "core/NScopedLock.h"
#include "core/NTranslate.h"
#include "dsp/NPitchDetector.h"
#include "dsp/NSignalGenerator.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorComplex.h"
#include "vector/VectorMath.h"
#include "vector/VectorReductions.h"

static constexpr int length = NSignalGenerator::periodLength;
static constexpr int count = NSignalGenerator::mostHarmonics;
static constexpr double turn = 2 * std::numbers::pi;

void NSignalGenerator::RenderHarmonics() {
    period_ = {};
    for (int i = 0; i < harmonicCount; ++i) {
        const double level = magnitudes[i] * magnitudes[i], angle = phases[i] * turn;
        float* const bin = &period_[2 * (i + 1)];
        bin[0] = static_cast<float>(level * std::sin(angle));
        bin[1] = static_cast<float>(-level * std::cos(angle));
    }
    fft_.SetSize(length);
    fft_.Inverse(period_.data());
    const float peak = NMaxAbsFloats(period_.data(), length);
    if (peak > 1e-10f) NScaleFloats(period_.data(), length, 1 / peak);
}

// From a waveform

void NSignalGenerator::ConvertShapeToHarmonics() {
    const NScopedLock guard(lock_);
    SetHarmonicsFromWaveform(Period().first<length>());
}

void NSignalGenerator::SetHarmonicsFromWaveform(std::span<const float, length> waveform) {
    const NScopedLock guard(lock_);
    MeasureHarmonics(waveform);
    mode = NSignalGeneratorMode::Harmonics;
    Generate();
}

/** Stretches magnitudes so that they reach from 0 to 1. */
static void Stretch(std::span<float, count> magnitudes) {
    float lowest = 0, highest = 0;
    NVectorMinMaxFloat(&lowest, &highest, magnitudes.data(), count);
    constexpr float silence = 1e-6f;
    if (highest < silence) return;
    // A click has all harmonics alike: what differs there is only the rounding.
    if (highest - lowest < 0.001f * highest) lowest = 0;
    for (float& magnitude : magnitudes) magnitude = (magnitude - lowest) / (highest - lowest);
}

void NSignalGenerator::MeasureHarmonics(std::span<const float, length> waveform) {
    Samples spectrum(waveform.begin(), waveform.end());
    fft_.SetSize(length);
    fft_.Forward(spectrum.data());

    const float* const fundamental = &spectrum[2];
    NVectorMagnitudeComplex(magnitudes.data(), fundamental, count);
    NVectorSqrtFloat(magnitudes.data(), magnitudes.data(), count);
    Stretch(magnitudes);

    NVectorPhaseComplex(phases.data(), fundamental, count);
    for (int i = 0; i < count; ++i) {
        const double fromCosine = phases[i] / turn + 1, fromSine = std::fmod(fromCosine + 0.25, 1);
        const bool isAudible = magnitudes[i] > 0.001f;
        phases[i] = isAudible && fromSine < 0.99999 ? static_cast<float>(fromSine) : 0;
    }
}

// From a sound

/** The first place where the samples rise to 0 or above, or else the end. */
static std::size_t FindRise(std::span<const float> samples) {
    const auto rises = [](float before, float after) { return before < 0 && after >= 0; };
    const auto rise = std::ranges::adjacent_find(samples, rises);
    return rise == samples.end() ? samples.size() : rise + 1 - samples.begin();
}

/** Stretches the first period of a sound, which need not be a whole number of samples. */
static void StretchPeriod(std::span<float> result, std::span<const float> samples, double period) {
    const double step = period / static_cast<double>(result.size());
    for (std::size_t i = 0; i < result.size(); ++i) {
        const double place = static_cast<double>(i) * step;
        const auto index = static_cast<std::size_t>(place);
        const auto fraction = static_cast<float>(place - static_cast<double>(index));
        result[i] = std::lerp(samples[index], samples[index + 1], fraction);
    }
}

bool NSignalGenerator::MeasureSourceSample() {
    sourcePeriod_.clear();
    const std::size_t size = sourceSample ? sourceSample->size() : 0;
    if (size < length) {
        sourceReport_ = NTranslate("The sample has not been loaded or is too short.");
        return false;
    }

    constexpr std::size_t needed = 2 * length;  // to find a start and a period behind it
    const std::size_t lastStart = size > needed ? size - needed : 0;
    const auto start = static_cast<std::size_t>(static_cast<double>(size) * samplePosition);
    const std::span<const float> sound = std::span(*sourceSample).subspan(std::min(start, lastStart));

    const auto second = static_cast<std::size_t>(NRound(sourceSampleRate));
    NPitchDetector detector(sourceSampleRate, {.lowestFrequency = 20});
    detector.Feed(sound.first(std::min(sound.size(), std::max<std::size_t>(second, length))));
    const double frequency = detector.Pitch();
    if (frequency <= 10) {
        sourceReport_ = NTranslate("The pitch of the sample could not be detected.");
        return false;
    }

    const std::size_t beginning = std::min<std::size_t>(length, sound.size() / 2);
    const std::span<const float> periods = sound.subspan(FindRise(sound.first(beginning)));
    const double period = std::min(sourceSampleRate / frequency, static_cast<double>(periods.size() - 2));
    sourcePeriod_.resize(length);
    StretchPeriod(sourcePeriod_, periods, period);
    MeasureHarmonics(std::span<const float, length>(sourcePeriod_));
    sourceReport_ = NFormatText(
        NTranslate(
            "The sample has been analyzed successfully.\nDetected pitch: {0} Hz. Length of a period: {1} "
            "samples."),
        static_cast<int>(NRound(frequency)), static_cast<int>(NRound(period)) + 1);
    return true;
}

// From settings

/** The same numbers for the same seed, wherever a preset is loaded. */
class NHarmonicsRandom {
public:
    explicit NHarmonicsRandom(std::uint64_t seed) : state_(seed * (seed + 1) * 0xABCDEF12) {}

    /** From 0 to just below 1. */
    double Draw() {
        state_ = NNextRandom(state_);
        return static_cast<double>(state_ >> 11) * 0x1p-53;
    }

private:
    std::uint64_t state_;
};

/** How well a harmonic sounds with the fundamental, from 0 to 1. */
static double GetConsonance(int harmonic) {
    static constexpr double consonances[] = {1, 0.1, 0.6, 0.3, 0.3, 0.5, 0.15, 0.8, 0.15, 0.4, 0.45, 0.2};
    const double semitones = 12 * std::log2(harmonic), nearest = NRound(semitones);
    const double detuning = 2 * (semitones - nearest);
    return std::max(0.0, consonances[static_cast<int>(nearest) % 12] - detuning * detuning);
}

/** How much of a harmonic is left, where a harmonicity of 0 leaves all. */
static double WeighConsonance(double consonance, double harmonicity) {
    const double favoured = harmonicity < 0 ? 1 - consonance : consonance, strength = std::abs(harmonicity);
    if (strength >= 0.5) return std::pow(favoured, 8 * (strength - 0.5) + 1);
    return 1 - 2 * strength * (1 - favoured);
}

void NSignalGenerator::DrawHarmonics(NHarmonicsRandom& random, double share) {
    const auto blend = [share](float& value, double drawn) {
        value = static_cast<float>(value * (1 - share) + drawn * share);
    };
    const double sparseness = std::pow(1 - fullness, 10);
    const double lowest = -1000 * sparseness, highest = 200 * sparseness + 1;
    const double steepness = 10 * slope * slope;

    blend(magnitudes[0], std::lerp(fundamentalMinimum, 1, random.Draw()));
    blend(phases[0], 0);
    for (int i = 1; i < count; ++i) {
        blend(phases[i], random.Draw());
        const double presence = std::clamp(std::lerp(lowest, highest, random.Draw()), 0.0, 1.0);
        const double height = i / double{count};
        const double brightness = std::pow(slope >= 0 ? height : 1 - height, steepness);
        blend(magnitudes[i], presence * brightness * WeighConsonance(GetConsonance(i + 1), harmonicity));
    }
}

/** Removes what is below a threshold and stretches what is a little above it. */
static double Clean(double magnitude, double amount) {
    const double threshold = 0.9 * amount;
    if (magnitude < threshold) return 0;
    return magnitude < amount ? (magnitude - threshold) * amount / (amount - threshold) : magnitude;
}

/** Lifts weak harmonics: what reaches up to the bend spreads over most of the range. */
static double Compress(double magnitude, double amount) {
    const double bend = 0.5 - 0.499 * amount;
    if (magnitude < bend) return magnitude * (1 - bend) / bend;
    return (magnitude - bend) * bend / (1 - bend) + 1 - bend;
}

/** Each harmonic gives a share to its octaves. */
static void FeedOctaves(std::span<float, count> magnitudes, double amount) {
    for (int source = count / 2; source >= 1; --source) {
        double level = magnitudes[source - 1];
        for (int octave = 2 * source; octave <= count && level >= 1e-5; octave *= 2) {
            level *= amount;
            magnitudes[octave - 1] += static_cast<float>(level);
        }
    }
}

void NSignalGenerator::ProcessHarmonics(NHarmonicsRandom& random) {
    const float highest = NMaxAbsFloats(magnitudes.data(), count);
    if (highest > 1e-10f) NScaleFloats(magnitudes.data(), count, 1 / highest);

    const auto change = [](std::span<float> values, auto function) {
        for (float& value : values) value = static_cast<float>(std::clamp<double>(function(value), 0, 1));
    };
    constexpr double least = 1e-5;
    if (sharpen != 0) change(magnitudes, [&](double value) { return std::pow(value, std::pow(4, sharpen)); });
    if (noise > least)
        change(std::span(magnitudes).subspan(1),
               [&](double value) { return value + (2 * random.Draw() - 1) * noise; });
    if (clean > least) change(magnitudes, [&](double value) { return Clean(value, clean); });
    if (compress > least) change(magnitudes, [&](double value) { return Compress(value, compress); });
    if (harmonize > least) FeedOctaves(magnitudes, harmonize);
    NClampFloats(magnitudes.data(), count, 0, 1);
}

void NSignalGenerator::GenerateHarmonics() {
    const NScopedLock guard(lock_);
    if (!sourceSample && !sampleFilePath.IsEmpty() && sampleRatio > 0) {
        sourcePeriod_.clear();
        sourceReport_ = NFormatText(NTranslate("{0} is missing. Its harmonics are kept."), sampleFilePath);
        return;
    }
    const double drawnShare = MeasureSourceSample() ? 1 - sampleRatio : 1;
    NHarmonicsRandom random(seed);
    if (drawnShare > 0) DrawHarmonics(random, drawnShare);
    ProcessHarmonics(random);
}

void NSignalGenerator::RandomizeHarmonicsGenerator(double amount) {
    const NScopedLock guard(lock_);
    NRandom& random = NRandomState();
    struct Setting {
        double& value;
        double minimum;
    };
    const Setting curved[] = {{harmonicity, -1}, {slope, -1}, {fullness, 0}, {fundamentalMinimum, 0}};
    const Setting optional[] = {{sharpen, -1}, {noise, 0},     {clean, 0},
                                {compress, 0}, {harmonize, 0}, {sampleRatio, 0}};
    if (amount < 1) {
        const auto move = [&](const Setting& setting) {
            const double moved = setting.value + random.DrawSigned() * amount;
            setting.value = std::clamp(moved, setting.minimum, 1.0);
        };
        std::ranges::for_each(curved, move);
        std::ranges::for_each(optional, move);
        return;
    }

    harmonicity = 2 * std::sqrt(random.DrawFraction()) - 1;
    slope = 2 * std::pow(random.DrawFraction(), 2) - 1;
    fullness = random.DrawFraction();
    fundamentalMinimum = std::sqrt(random.DrawFraction());
    seed = NNextGeneratorSeed();
    for (const Setting& setting : optional) {
        const bool isUsed = random.DrawFraction() <= 0.5;
        setting.value = isUsed ? std::lerp(setting.minimum, 1, random.DrawFraction()) : setting.minimum;
    }
}
