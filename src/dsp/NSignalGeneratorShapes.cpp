#include "dsp/NSignalGeneratorShapes.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/NFormat.h"
#include "core/NRandom.h"
#include "core/NRound.h"
#include "dsp/NSignalGenerator.h"

static constexpr int periodLength = NSignalGenerator::periodLength, stepLength = 1024;
static constexpr double pi = std::numbers::pi;

using Samples = std::vector<float>;

template <class Function> static Samples Tabulate(int count, Function function) {
    Samples samples(count);
    for (int i = 0; i < count; ++i) samples[i] = static_cast<float>(function(i));
    return samples;
}

// Basic shapes

/** A wave whose first quarter is a function from 0 to 1. */
static Samples MirrorQuarter(double (*rise)(double x)) {
    constexpr int half = periodLength / 2, quarter = half / 2;
    return Tabulate(periodLength, [=](int i) {
        const int inHalf = i % half;
        const double value = rise(1.0 * std::min(inHalf, half - inHalf) / quarter);
        return i > half ? -value : value;
    });
}

static double Sine(double x) { return std::sin(x * pi / 2); }

struct Partial {
    double frequency, level;
};

static Samples SumSines(std::initializer_list<Partial> partials) {
    return Tabulate(periodLength, [&](int i) {
        double sum = 0;
        for (const auto& [frequency, level] : partials)
            sum += level * std::sin(2 * pi * frequency * i / periodLength);
        return sum;
    });
}

/** Lets the period begin and end at 0. */
static Samples Fade(Samples samples) {
    constexpr int count = 1024;
    for (int i = 0; i < count; ++i) {
        const float level = i / (count - 1.0f);
        samples[i] *= level;
        samples[periodLength - 1 - i] *= level;
    }
    return samples;
}

static Samples MakeRectangle() {
    constexpr int half = periodLength / 2, edge = 15;
    return Tabulate(periodLength, [](int i) {
        const int inHalf = i % half;
        const double level = std::min({inHalf, half - 1 - inHalf, edge}) * (1.0 / edge);
        return i < half ? level : -level;
    });
}

static Samples MakeNoise() {
    std::uint32_t state = 0;
    return Tabulate(periodLength, [&](int) {
        state = NNextRandom(state);
        return (state >> 16 & 0x7FFF) * (2.0 / 32767) - 1;
    });
}

/** Jumps about, yet not at random. */
static Samples MakeMess() {
    return Tabulate(periodLength, [](std::uint32_t i) {
        return ((i * 0x4246859A) ^ 0xCCDD1122) % 1'000'000 * 0.000002 - 1;
    });
}

std::span<const NSignalShape> NGetBasicShapes() {
    static const NSignalShape shapes[] = {
        {"Exponencial", MirrorQuarter([](double x) { return std::pow(x, 4); })},
        {"Triangle", MirrorQuarter([](double x) { return x; })},
        {"Sine power 8", MirrorQuarter([](double x) { return std::pow(Sine(x), 8); })},
        {"Sine power 4", MirrorQuarter([](double x) { return std::pow(Sine(x), 4); })},
        {"Sine square", MirrorQuarter([](double x) { return std::pow(Sine(x), 2); })},
        {"Sine", MirrorQuarter(Sine)},
        {"Harmonics", SumSines({{1, 0.5}, {2, 0.3}, {4, 0.1}})},
        {"More harmonics", SumSines({{1, 0.5}, {2, 0.3}, {4, 0.1}, {8, 0.05}, {16, 0.02}})},
        {"Disharmonics", Fade(SumSines({{1, 0.3}, {1.1, 0.2}, {1.2, 0.2}, {1.3, 0.2}, {1.4, 0.1}}))},
        {"Sine square root", MirrorQuarter([](double x) { return std::sqrt(Sine(x)); })},
        {"Sine 4-root", MirrorQuarter([](double x) { return std::pow(Sine(x), 0.2); })},
        {"Rectangle", MakeRectangle()},
        {"Saw", Tabulate(periodLength, [](int i) { return 1 - i / double{periodLength}; })},
        {"Full saw", Tabulate(periodLength, [](int i) { return 1 - 2 * i / double{periodLength}; })},
        {"Noise", MakeNoise()},
        {"Mess", MakeMess()},
    };
    return shapes;
}

// Shapes of steps

static constexpr struct {
    NString name, mirrored;  // without a name for it, the mirrored shape is none of its own
    double (*value)(double x);
} stepShapes[] = {
    {"Default", {}, [](double) { return 1.0; }},
    {"Linear up", "Linear down", [](double x) { return x; }},
    {"Sqr up", "Sqr down", [](double x) { return x * x; }},
    {"4th up", "4th down", [](double x) { return std::pow(x, 4); }},
    {"SqrRoot up", "SqrRoot down", [](double x) { return std::sqrt(x); }},
    {"1/4th up", "1/4th down", [](double x) { return std::pow(x, 0.25); }},
    {"Sine up", "Sine down", [](double x) { return 0.5 - 0.5 * std::cos(pi * x); }},
    {"Step left smooth", "Step right smooth",
     [](double x) { return std::pow(0.5 + 0.5 * std::sin(pi * x), 8); }},
    {"Step left", "Step right", [](double x) { return x < 0.5 ? 0.0 : 1; }},
    {"Saw", {}, [](double x) { return 1 - std::abs(2 * x - 1); }},
    {"Saw down", {}, [](double x) { return std::abs(2 * x - 1); }},
    {"Sine saw", {}, [](double x) { return 0.5 - 0.5 * std::cos(2 * pi * x); }},
    {"Sine saw down", {}, [](double x) { return 0.5 + 0.5 * std::cos(2 * pi * x); }},
};

static Samples Mirror(Samples samples) {
    std::ranges::reverse(samples);
    return samples;
}

/** A few ramps, each a little higher than the one before. */
static Samples MakeWobble(int ramps, double exponent) {
    return Tabulate(stepLength, [=](int i) {
        const double x = i / (stepLength - 1.0);
        if (ramps == 1) return std::pow(x, exponent);
        return std::pow(std::fmod(ramps * x, 1), exponent) * (0.8 + 0.2 * x);
    });
}

static std::vector<NSignalShape> MakeStepShapes() {
    std::vector<NSignalShape> shapes;
    for (const auto& [name, mirrored, value] : stepShapes) {
        Samples samples =
            Tabulate(stepLength, [value = value](int i) { return value(i / (stepLength - 1.0)); });
        shapes.push_back({name, samples});
        if (!mirrored.IsEmpty()) shapes.push_back({mirrored, Mirror(std::move(samples))});
    }
    for (const bool isMirrored : {false, true})
        for (const double exponent : {1.6, 0.625})
            for (int ramps = 1; ramps <= 4; ++ramps) {
                Samples samples = MakeWobble(ramps, exponent);
                if (isMirrored) samples = Mirror(std::move(samples));
                const NString name = NFormatText("Wobble {0}", ramps);
                shapes.push_back({isMirrored ? name + " mirror" : name, std::move(samples)});
            }
    return shapes;
}

std::span<const NSignalShape> NGetStepShapes() {
    static const std::vector<NSignalShape> shapes = MakeStepShapes();
    return shapes;
}

// Between the basic shapes

NShapeMorph::NShapeMorph(double position) {
    const int last = static_cast<int>(NGetBasicShapes().size()) - 1;
    position = std::clamp<double>(position, 0, last);
    lower = std::min(static_cast<int>(position), last - 1);
    upperShare = position - lower;
}

NString NShapeMorph::ToString() const {
    const std::span shapes = NGetBasicShapes();
    const NString &from = shapes[lower].name, &to = shapes[lower + 1].name;
    const int percent = static_cast<int>(NRound(upperShare * 100));
    if (percent == 0) return from;
    if (percent == 100) return to;
    return NFormatText("{0}% {1}, {2}% {3}", 100 - percent, from, percent, to);
}
