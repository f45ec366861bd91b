#pragma once

#include <atomic>
#include <cmath>

#include "core/NScopedLock.h"
#include "dsp/NDelayLine.h"
#include "plugin/NAudioEffectPlugin.h"

static constexpr NString testModes[] = {"Soft", "Hard"};
static constexpr NParameterDescription testParameters[] = {
    {.id = "Gain", .name = "Gain", .defaultValue = 1, .isInterpolated = true},
    {.type = NParameterType::Choice, .id = "Mode", .name = "Mode", .choices = testModes},
    {.type = NParameterType::Group, .id = "Band1", .name = "Band 1"},
    {.id = "Width1", .name = "Width"},
    {.type = NParameterType::Group, .id = "Band2", .name = "Band 2", .hasSwitch = true},
    {.id = "Width2", .name = "Width"},
    {.id = "Hidden", .name = "Hidden", .isAutomatable = false, .endsGroup = true},
    {.id = "Out", .name = "Output gain", .minimum = -24, .maximum = 24, .isOutputGain = true},
};

/** An effect that multiplies by its gain and delays by its latency. It notes how it is called. */
class TestEffect : public NAudioEffectPlugin {
public:
    enum Parameter { Gain, Mode, Band, Width1, Band2, Width2, Hidden, OutputGain };

    static std::int64_t Interface(NPlugin* effect, NEffectOpcode opcode, NHostCallParams& arguments) {
        return NCallEffect<TestEffect>(effect, opcode, arguments);
    }

    TestEffect() {
        description_.parameters = parameters;
        segments.reserve(100);
        ++instanceCount;
        latest = this;
    }
    ~TestEffect() override { --instanceCount; }

    void SetChannelsAndSampleRate(int channels, double rate) override {
        whilePreparing();
        channelCount = channels;
        sampleRate = rate;
    }
    void ApplySettings() override {
        const NScopedLock guard(Lock());
        appliedGain = parameters[Gain].Get();
        ++applyCount;
    }
    void Process(const NTransport& transport, const float* const* inputs, float* const* outputs,
                 int sampleCount) override {
        lastTransport = transport;
        if (segments.size() < segments.capacity()) segments.push_back({sampleCount, appliedGain});
        for (int channel = 0; channel < channelCount; ++channel) {
            delays[channel].SetLength(latency);
            delays[channel].Process(outputs[channel], inputs[channel], sampleCount);
            for (float& sample : std::span(outputs[channel], sampleCount))
                sample *= static_cast<float>(appliedGain);
        }
    }
    void SerializeSettings(const NXMLStoreContext&) override { whileSerializing(); }
    std::optional<double> FindOutputGain() override {
        const NScopedLock guard(Lock());
        return -20 * std::log10(appliedGain);
    }
    int GetLatency() override { return latency; }
    int GetTailSize() override { return tailSize; }

    using NPlugin::AskHost;

    void ExchangeDynamicParameters(std::vector<NEffectParameter*> numbers,
                                   std::vector<NSpecialParameter*> objects) {
        AskHost(NHostRequest::DestroyDynamicParameters);
        description_.dynamicParameters = std::move(numbers);
        description_.dynamicSpecialParameters = std::move(objects);
        AskHost(NHostRequest::CreateDynamicParameters);
    }

    std::vector<NEffectParameter> parameters{std::begin(testParameters), std::end(testParameters)};
    NTransport lastTransport;
    int channelCount = 0;
    double sampleRate = 0;
    double appliedGain = 0;
    std::atomic<int> applyCount = 0;
    std::vector<std::pair<int, double>> segments;  // length and gain, up to its capacity
    std::array<NDelayLine, 8> delays;
    std::function<void()> whileSerializing = [] {}, whilePreparing = [] {};
    std::atomic<int> latency = 0;
    int tailSize = 0;

    static inline int instanceCount = 0;
    static inline TestEffect* latest = nullptr;
};
