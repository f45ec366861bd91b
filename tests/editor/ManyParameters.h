#pragma once

#include "tests/plugin/TestEffect.h"

/** An effect with a parameter of each kind that the editor can show. */
class ManyParameters final : public TestEffect {
public:
    enum Parameter { Gain, Loud, Title, Ring, Tone1, Shape1, Sync1, Tone2, Sync2, Seed };

    static std::int64_t Interface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
        return NCallEffect<ManyParameters>(effect, opcode, arguments);
    }

    ManyParameters() { description_.parameters = all; }

private:
    using enum NParameterType;
    static constexpr NString shapes[] = {"Sine", "Saw", "Square"};
    static constexpr NParameterDescription table[] = {
        {.id = "Gain", .name = "Gain", .panel = NParameterPanel::Main, .columns = {1, 2, 2}},
        {.type = Switch, .id = "Loud", .name = "Loud", .moves = {0, -1, 0}},
        {.type = Text, .id = "Title", .name = "Title", .isAutomatable = false},
        {.type = Action, .id = "Ring", .name = "Ring", .isAutomatable = false},
        {.type = Group,
         .id = "Tone1",
         .name = "Tone 1",
         .hasSwitch = true,
         .icon = "enable",
         .isCollapsable = true},
        {.type = Choice,
         .id = "Shape1",
         .name = "Shape",
         .choices = shapes,
         .control = NParameterControl::Selector},
        {.type = Switch, .id = "Sync1", .name = "Sync", .control = NParameterControl::Caption},
        {.type = Group, .id = "Tone2", .name = "Tone 2", .isBeside = {true, false, false}},
        {.type = Switch, .id = "Sync2", .name = "Sync", .control = NParameterControl::Button},
        {.type = Integer,
         .id = "Seed",
         .name = "Seed",
         .maximum = 9,
         .control = NParameterControl::Switcher,
         .panel = NParameterPanel::Advanced},
    };

public:
    std::vector<NEffectParameter> all{std::begin(table), std::end(table)};
};
