#include "tools/host/Synthesis.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>
#include <utility>

static constexpr double rate = 48000;
static constexpr double sixteenth = 0.125;  // in seconds, at 120 beats per minute
static constexpr int noteCount = 64;

static double Sine(double phase) { return std::sin(2 * std::numbers::pi * phase); }

/** Adds something that begins at a time, heard by both ears as `pan` says from -1 to 1. */
template <class Generator>
static void Play(Recording& sound, double start, double seconds, double pan, Generator generate) {
    for (auto& channel : sound.channels)
        channel.resize(static_cast<std::size_t>(noteCount * sixteenth * rate));
    const int first = static_cast<int>(start * rate);
    for (int i = 0; i < seconds * rate && first + i < sound.Length(); ++i) {
        const double sample = generate(i / rate);
        sound.channels[0][first + i] += static_cast<float>(sample * (1 - pan));
        sound.channels[1][first + i] += static_cast<float>(sample * (1 + pan));
    }
}

/** Lets pass what lies around a frequency. */
class Resonator {
public:
    Resonator(double frequency, double width)
        : pole_(std::exp(-std::numbers::pi * width / rate)),
          turn_(2 * pole_ * std::cos(2 * std::numbers::pi * frequency / rate)) {}

    double operator()(double input) {
        const double output = (1 - pole_) * input + turn_ * last_ - pole_ * pole_ * beforeLast_;
        beforeLast_ = std::exchange(last_, output);
        return output;
    }

private:
    double pole_, turn_;
    double last_ = 0, beforeLast_ = 0;
};

Recording SynthesizeDrums() {
    std::mt19937 random(1);
    std::normal_distribution<double> noise;
    // An accent for each sixteenth of a bar, from 0 to 9.
    constexpr const char* kick = "9000006008900000";
    constexpr const char* snare = "0000900100109003";
    constexpr const char* hat = "6242624262426248";
    Recording sound;
    for (int note = 0; note < noteCount; ++note) {
        const double start = note * sixteenth;
        const auto accent = [&](const char* bar) { return (bar[note % 16] - '0') / 9.0; };
        Play(sound, start, 0.4, 0, [level = accent(kick)](double t) {
            const double phase = 45 * t + 3.2 * (1 - std::exp(-t / 0.03));
            return level * 0.8 * Sine(phase) * std::exp(-t / 0.12);
        });
        Play(sound, start, 0.3, 0.1, [&, level = accent(snare)](double t) {
            const double tone = Sine(190 * t) * std::exp(-t / 0.06),
                         rattle = noise(random) * std::exp(-t / 0.07);
            return level * (0.35 * tone + 0.16 * rattle);
        });
        Play(sound, start, 0.1, -0.3, [&, level = accent(hat), last = 0.0](double t) mutable {
            const double white = noise(random), high = white - std::exchange(last, white);
            return level * 0.05 * high * std::exp(-t / 0.02);
        });
    }
    return sound;
}

Recording SynthesizeVoice() {
    constexpr double formants[][3] = {
        {730, 1090, 2440}, {270, 2290, 3010}, {570, 840, 2410}, {530, 1840, 2480}};
    constexpr double pitches[] = {220, 247, 262, 196, 294, 262, 247, 165};
    constexpr double levelsDb[] = {0, -12, -6, -20, 3, -9, -2, -15};
    std::mt19937 random(1);
    std::normal_distribution<double> noise;
    Recording sound;
    for (int syllable = 0; syllable < 16; ++syllable) {
        const auto& [first, second, third] = formants[syllable % 4];
        Play(sound, syllable * 4 * sixteenth + 0.42, 0.08, 0,
             [&, hiss = Resonator(7000, 3000)](double) mutable { return 0.15 * hiss(noise(random)); });
        Play(sound, syllable * 4 * sixteenth, 0.42, 0,
             [level = std::pow(10, levelsDb[syllable % 8] / 20), pitch = pitches[syllable * 3 % 8],
              mouth = std::array{Resonator(first, 80), Resonator(second, 100), Resonator(third, 130)},
              phase = 0.0](double t) mutable {
                 phase += pitch * (1 + 0.01 * Sine(5.5 * t)) / rate;
                 const double glottis = std::pow(1 - std::fmod(phase, 1.0), 3) - 0.25;
                 double sample = 0;
                 for (Resonator& formant : mouth) sample += formant(glottis);
                 return level * 0.4 * sample * std::min({1.0, t / 0.03, (0.42 - t) / 0.08});
             });
    }
    return sound;
}

Recording SynthesizeBass() {
    constexpr double pitches[] = {41.2, 41.2, 55, 49, 41.2, 82.4, 61.7, 36.7};
    constexpr double levels[] = {1, 0.4, 0.7, 0.25, 0.9, 1.2, 0.5, 0.6};
    Recording sound;
    for (int note = 0; note < noteCount / 2; ++note)
        Play(sound, note * 2 * sixteenth, 0.24, 0,
             [level = levels[note % 8], pitch = pitches[note * 5 % 8], smooth = 0.0](double t) mutable {
                 const double brightness = 0.02 + 0.2 * std::exp(-t / 0.05);
                 smooth += brightness * (2 * std::fmod(pitch * t, 1.0) - 1 - smooth);
                 return level * 0.4 * smooth * std::min({1.0, t / 0.002, (0.24 - t) / 0.02});
             });
    return sound;
}

Recording SynthesizeMusic() {
    Recording sound = SynthesizeDrums();
    for (const Recording& part : {SynthesizeVoice(), SynthesizeBass()})
        for (int channel = 0; channel < 2; ++channel)
            for (int i = 0; i < sound.Length(); ++i)
                sound.channels[channel][i] += 0.7f * part.channels[channel][i];
    return sound;
}
