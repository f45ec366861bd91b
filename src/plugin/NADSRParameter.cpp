#include "plugin/NADSRParameter.h"

#include "core/NRandom.h"
#include "dsp/NADSR.h"

enum Kind { Time, Share, Shape };

static constexpr struct {
    NString name;
    double NADSR::*value;
    Kind kind;
} settings[] = {
    {"Delay", &NADSR::delay, Time},
    {"Attack", &NADSR::attack, Time},
    {"Hold", &NADSR::hold, Time},
    {"Decay", &NADSR::decay, Time},
    {"Release", &NADSR::release, Time},
    {"Sustain", &NADSR::sustain, Share},
    {"Smoothing", &NADSR::smoothing, Share},
    {"Attack shape", &NADSR::attackShape, Shape},
    {"Decay shape", &NADSR::decayShape, Shape},
    {"Release shape", &NADSR::releaseShape, Shape},
};

static NParameterDescription Describe(const NString& name, Kind kind) {
    NParameterDescription description;
    description.name = name;
    description.minimum = kind == Shape ? -1 : 0;
    description.maximum = kind == Time ? 10 : 1;
    description.scale = kind == Time ? NValueScale::Fourth : NValueScale::Linear;
    description.unit = kind == Time ? &NTimeMSUnit : &NPercentUnit;
    return description;
}

/** Most sounds want a quick attack and a small smoothing. */
static void Randomize(NADSR& adsr) {
    NRandom& random = NRandomState();
    const auto drawSmall = [&] {
        const double draw = random.DrawFraction();
        return draw * draw;
    };
    const auto drawShape = [&] {
        const double size = drawSmall();
        return random.Draw() & 1 ? -size : size;
    };
    adsr.attack = 0.1 * drawSmall();
    adsr.hold = 0.01 * drawSmall();
    adsr.decay = 0.1 * drawSmall();
    adsr.release = 10 * drawSmall();
    adsr.sustain = random.DrawFraction();
    adsr.smoothing = drawSmall();
    adsr.attackShape = drawShape();
    adsr.decayShape = drawShape();
    adsr.releaseShape = drawShape();
    adsr.Update();
}

/** Does nothing, and keeps the indices of what follows in saved automation. */
static NSpecialParameter::Setting MakeReserved() {
    const auto position = std::make_shared<std::atomic<double>>(0.5);
    NParameterDescription description;
    description.name = "Reserved";
    description.defaultValue = 0.5;
    return {std::move(description), [position] { return position->load(); },
            [position](double value) { *position = value; }};
}

NSpecialParameter NMakeADSRParameter(NString name, NADSR& adsr) {
    NSpecialParameter parameter{.name = std::move(name)};
    for (const auto& [settingName, value, kind] : settings) {
        const auto get = [&adsr, value = value] { return adsr.*value; };
        const auto set = [&adsr, value = value](double number) {
            adsr.*value = number;
            adsr.Update();
        };
        parameter.settings.push_back({Describe(settingName, kind), get, set});
    }
    parameter.settings.push_back(MakeReserved());
    parameter.randomize = [&adsr](double) { Randomize(adsr); };
    return parameter;
}
