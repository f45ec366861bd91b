#include "plugin/NSignalGeneratorParameter.h"

#include <algorithm>

#include "core/NFormat.h"
#include "core/NRandom.h"
#include "core/NScopedLock.h"
#include "dsp/NSignalGenerator.h"
#include "dsp/NSignalGeneratorShapes.h"

using Settings = NSignalGeneratorSettings;

static Settings& GetDefaults() {
    static Settings settings;
    return settings;
}

/** Adds a setting to an object. `find` returns the generator's variable. */
template <class Find>
static void Add(NSpecialParameter& parameter, NSignalGenerator& generator, NParameterDescription description,
                Find find) {
    description.defaultValue = find(GetDefaults());
    if (!description.unit) description.unit = &NPercentUnit;
    using Value = std::remove_reference_t<decltype(find(GetDefaults()))>;
    const auto get = [&generator, find] { return static_cast<double>(find(generator)); };
    const auto set = [&generator, find](double value) { find(generator) = static_cast<Value>(value); };
    parameter.settings.push_back({std::move(description), get, set});
}

struct Number {
    NString name;
    double Settings::*value;
    double minimum = 0;
};

static void Add(NSpecialParameter& parameter, NSignalGenerator& generator, std::span<const Number> numbers) {
    for (const auto& [name, value, minimum] : numbers)
        Add(parameter, generator, {.name = name, .minimum = minimum},
            [value = value](Settings& settings) -> double& { return settings.*value; });
}

/** Moves the shape, and draws how strong the curve and the steps are. */
static void Randomize(NSignalGenerator& generator, double amount) {
    constexpr double lastShape = 15;
    NRandom& random = NRandomState();
    const auto drawMove = [&] { return (2 * random.DrawFraction() - 1) * amount; };
    generator.shape = std::clamp(generator.shape + drawMove() * lastShape, 0.0, lastShape);
    generator.envelopeDepth = random.DrawFraction();
    if (amount < 1)
        generator.stepDepth = std::clamp(generator.stepDepth + drawMove() / 4, 0.0, 1.0);
    else
        generator.stepDepth = std::pow(random.DrawFraction(), 20);
    generator.Generate();
}

static NSpecialParameter MakeLayers(const NString& name, NSignalGenerator& generator) {
    static constexpr Number depths[] = {{"Custom morph", &Settings::envelopeDepth},
                                        {"Step sequencer", &Settings::stepDepth},
                                        {"Smoothness", &Settings::smoothness}};
    NSpecialParameter parameter{.name = name};
    Add(parameter, generator, {.name = "Shape", .maximum = 15, .unit = &NShapeUnit},
        [](Settings& settings) -> double& { return settings.shape; });
    Add(parameter, generator, depths);
    parameter.randomize = [&generator](double amount) { Randomize(generator, amount); };
    return parameter;
}

static NSpecialParameter MakeSteps(const NString& name, NSignalGenerator& generator) {
    NSpecialParameter parameter{.name = NJoinWithDash(name, "Step sequencer")};
    for (int step = 0; step < NStepSequence::mostSteps; ++step)
        Add(parameter, generator, {.name = NFormatText("Value {0}", step + 1), .minimum = -1},
            [step](Settings& settings) -> float& { return settings.steps.levels[step]; });
    return parameter;
}

static double FitStepShape(double shape) {
    return std::min(shape, static_cast<double>(NGetStepShapes().size()) - 1);
}
static constexpr NUnit stepShapeUnit{
    [](double shape) { return NGetStepShapes()[static_cast<std::size_t>(FitStepShape(shape))].name; },
    NReadNumber};

static NSpecialParameter MakeStepShapes(const NString& name, NSignalGenerator& generator) {
    // Saved automation divides the range by the number of shapes, so that the last one stands there twice.
    const auto maximum = static_cast<double>(NGetStepShapes().size());
    NSpecialParameter parameter{.name = NJoinWithDash(name, "Step sequencer")};
    for (int step = 0; step < NStepSequence::mostSteps; ++step) {
        parameter.settings.push_back(
            {{.type = NParameterType::Integer,
              .name = NFormatText("Shape {0}", step + 1),
              .maximum = maximum,
              .unit = &stepShapeUnit},
             [&generator, step] { return static_cast<double>(generator.steps.shapes[step]); },
             [&generator, step](double shape) {
                 generator.steps.shapes[step] = static_cast<std::int8_t>(FitStepShape(shape));
             }});
    }
    return parameter;
}

static NSpecialParameter MakeTransformations(const NString& name, NSignalGenerator& generator) {
    static constexpr Number numbers[] = {{"Phase", &Settings::phase, -1},
                                         {"Skew", &Settings::skew, -1},
                                         {"Full skew", &Settings::fullSkew, -1},
                                         {"Halve", &Settings::halve, -1}};
    NSpecialParameter parameter{.name = NJoinWithDash(name, "Transformations")};
    Add(parameter, generator, numbers);
    return parameter;
}

static NSpecialParameter MakeShapeHarmonics(const NString& name, NSignalGenerator& generator) {
    NSpecialParameter parameter{.name = NJoinWithDash(name, "Shape harmonics")};
    for (int i = 0; i < Settings::addedHarmonics; ++i) {
        Add(parameter, generator, {.name = NFormatText("Level {0}", i + 1), .minimum = -1},
            [i](Settings& settings) -> double& { return settings.harmonicLevels[i]; });
        Add(parameter, generator, {.name = NFormatText("Phase {0}", i + 1)},
            [i](Settings& settings) -> double& { return settings.harmonicPhases[i]; });
    }
    return parameter;
}

static NSpecialParameter MakeHarmonics(const NString& name, NSignalGenerator& generator) {
    static constexpr Number numbers[] = {
        {"Generator - Harmonicity", &Settings::harmonicity, -1},
        {"Generator - Slope", &Settings::slope, -1},
        {"Generator - Fullness", &Settings::fullness},
        {"Generator - Fundamental minimum", &Settings::fundamentalMinimum},
        {"Generator - Sample ratio", &Settings::sampleRatio},
        {"Post-processor - Sharpen", &Settings::sharpen, -1},
        {"Post-processor - Noise", &Settings::noise},
        {"Post-processor - Clean", &Settings::clean},
        {"Post-processor - Compress", &Settings::compress},
        {"Post-processor - Harmonize", &Settings::harmonize},
    };
    constexpr int shownHarmonics = 64;
    NSpecialParameter parameter{.name = name};
    Add(parameter, generator, numbers);
    for (int i = 0; i < shownHarmonics; ++i) {
        Add(parameter, generator, {.name = NFormatText("Harmonics - Level {0}", i + 1)},
            [i](Settings& settings) -> float& { return settings.magnitudes[i]; });
        Add(parameter, generator, {.name = NFormatText("Harmonics - Phase {0}", i + 1)},
            [i](Settings& settings) -> float& { return settings.phases[i]; });
    }
    parameter.randomize = [&generator](double amount) {
        generator.RandomizeHarmonicsGenerator(amount);
        generator.GenerateHarmonics();
        generator.Generate();
    };
    return parameter;
}

/** Editors and renderers use the generator meanwhile. */
static void GuardWithLock(NSpecialParameter& parameter, NSignalGenerator& generator) {
    const auto guarded =
        [&generator]<class Result, class... Arguments>(std::function<Result(Arguments...)> function) {
            return [&generator, function = std::move(function)](Arguments... arguments) {
                const NScopedLock guard(generator.Lock());
                return function(arguments...);
            };
        };
    for (NSpecialParameter::Setting& setting : parameter.settings) {
        setting.get = guarded(std::move(setting.get));
        setting.set = guarded(std::move(setting.set));
    }
    if (parameter.randomize) parameter.randomize = guarded(std::move(parameter.randomize));
}

std::vector<NSpecialParameter> NMakeSignalGeneratorParameters(const NString& name,
                                                              NSignalGenerator& generator,
                                                              NHarmonicsParameters harmonics, int order) {
    std::vector<NSpecialParameter> parameters{
        MakeLayers(name, generator), MakeSteps(name, generator), MakeStepShapes(name, generator),
        MakeTransformations(name, generator), MakeShapeHarmonics(name, generator)};
    if (harmonics == NHarmonicsParameters::Shown) parameters.push_back(MakeHarmonics(name, generator));

    constexpr int behindMostParameters = 78;
    for (NSpecialParameter& parameter : parameters) {
        parameter.order = std::max(order, behindMostParameters);
        GuardWithLock(parameter, generator);
    }
    parameters.front().order = order;
    return parameters;
}
