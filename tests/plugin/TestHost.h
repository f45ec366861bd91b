#pragma once

#include <memory>

#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "tests/plugin/TestEffect.h"
#include "tests/streams/TemporaryFolder.h"

/** A plug-in with the test effect, at home in a folder of its own, and a host that notes what it is told. */
class TestHost final : public NAudioPluginAdapter {
    TemporaryFolder data_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (data_ / "").c_str(), 1);
    NModuleHold module_ = NEnsureModule();

public:
    explicit TestHost(NEffectInterface effect = TestEffect::Interface) : interface_(effect) { Start(); }
    ~TestHost() { plugin->SetHostAdapter(nullptr); }

    /** The plug-in as a host has it after a restart. */
    void Restart() {
        plugin->SetHostAdapter(nullptr);
        Start();
    }

    TestEffect& Effect() const { return *TestEffect::latest; }

    /** Processes the same value on all inputs and returns the left output. */
    std::vector<float> Process(int count, float value = 1) {
        return Process(std::vector<float>(count, value));
    }
    std::vector<float> Process(std::vector<float> left) { return ProcessStereo(left, left)[0]; }
    std::array<std::vector<float>, 2> ProcessStereo(std::vector<float> left, std::vector<float> right) {
        std::array<float*, NAudioBlock::groupStride> channels{left.data(), right.data()};
        plugin->ProcessBlock({channels.data(), channels.data(), static_cast<int>(left.size())});
        return {left, right};
    }

    void BeginTouch(int index) override { touched.insert(index); }
    void EndTouch(int index) override { touched.erase(index); }
    void SendAutomation(int index, double value) override { automation.emplace_back(index, value); }
    void SendBypassAutomation(bool) override {}
    bool ReportLatency() override {
        if (!isListening) return false;
        reportedLatency = plugin->GetLatency();
        ++reportCount;
        return true;
    }
    void ReportNewState() override { ++newStateCount; }
    void GenerateMIDIEvent(int, const std::array<std::uint8_t, 4>&) override {}
    bool ChangeEditorSize(int, int) override { return false; }

    std::unique_ptr<NTarvikAudioEffectPlugin> plugin;
    std::vector<std::pair<int, double>> automation;
    std::set<int> touched;
    std::atomic<bool> isListening = true;
    std::atomic<int> reportedLatency = -1;
    std::atomic<int> reportCount = 0;
    std::atomic<int> newStateCount = 0;

private:
    const NEffectInterface interface_;

    void Start() {
        plugin.reset();
        plugin = std::make_unique<NTarvikAudioEffectPlugin>(NString("Test"), NString("Tarvik"), interface_);
        plugin->SetHostAdapter(this);
        plugin->SetSampleRate(48000);
        plugin->InitProcessing();
    }
};
