#pragma once

#include "plugin/NPlugin.h"

/** An effect that multiplies by its gain and delays by its latency. It notes how it is called. */
class TestEffect : public NAudioEffectPlugin {
public:
    enum Parameter { Gain, Mode, Band, Width1, Band2, Width2, Hidden, OutputGain, Count };

    static std::int64_t Interface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
        return NCallEffect<TestEffect>(effect, opcode, arguments);
    }

    TestEffect() {
        description_.parameters = parameters;
        ++instanceCount;
    }
    ~TestEffect() override { --instanceCount; }

    void SetChannelsAndSampleRate(int channels, double rate) override {
        channelCount = channels;
        sampleRate = rate;
    }
    void ApplySettings() override {
        appliedGain = parameters[Gain].Get();
        ++applyCount;
    }
    void Process(const NTransport& transport, const float* const* inputs, float* const* outputs,
                 int sampleCount) override {
        lastTransport = transport;
        for (int channel = 0; channel < channelCount; ++channel)
            for (int index = 0; index < sampleCount; ++index)
                outputs[channel][index] = inputs[channel][index] * static_cast<float>(appliedGain);
    }
    int GetLatency() override { return latency; }
    int GetTailSize() override { return tailSize; }

    using NPlugin::AskHost;

    static constexpr NString modes[] = {"Soft", "Hard"};
    static constexpr NParameterDescription table[Count] = {
        {.id = "Gain", .name = "Gain", .defaultValue = 1, .isInterpolated = true},
        {.type = NParameterType::Choice, .id = "Mode", .name = "Mode", .choices = modes},
        {.type = NParameterType::Group, .id = "Band1", .name = "Band 1"},
        {.id = "Width1", .name = "Width"},
        {.type = NParameterType::Group, .id = "Band2", .name = "Band 2", .hasSwitch = true},
        {.id = "Width2", .name = "Width"},
        {.id = "Hidden", .name = "Hidden", .isAutomatable = false, .endsGroup = true},
        {.id = "Out", .name = "Output gain", .minimum = -24, .maximum = 24, .isOutputGain = true},
    };

    std::vector<NEffectParameter> parameters{std::begin(table), std::end(table)};
    NTransport lastTransport;
    int channelCount = 0;
    double sampleRate = 0;
    double appliedGain = 0;
    int applyCount = 0;
    int latency = 0;
    int tailSize = 0;

    static inline int instanceCount = 0;
};
