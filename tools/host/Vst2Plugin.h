#pragma once

#include "hosts/vst2/VST2Interface.h"
#include "tools/host/HostedPlugin.h"
#include "tools/host/PluginLibrary.h"

/** A plug-in of the VST 2.4 kind. */
class Vst2Plugin final : public HostedPlugin {
public:
    Vst2Plugin(const std::string& path, double sampleRate, int blockSize);
    ~Vst2Plugin() override;

    std::string Name() override { return GetText(Vst2::EffectOpcode::GetEffectName); }
    int Latency() override { return effect_->initialDelay; }

    int ParameterCount() override { return effect_->numParams; }
    std::string ParameterName(int index) override {
        return GetText(Vst2::EffectOpcode::GetParameterName, index);
    }
    std::string ParameterText(int index) override {
        return GetText(Vst2::EffectOpcode::GetParameterDisplay, index);
    }
    double Parameter(int index) override { return effect_->getParameter(effect_, index); }
    void SetParameter(int index, double position) override {
        effect_->setParameter(effect_, index, static_cast<float>(position));
    }
    void SetParameterText(int index, const std::string& text) override;

    std::vector<std::uint8_t> SaveState() override;
    bool LoadState(std::span<const std::uint8_t> state) override;
    void Process(float* const* inputs, float* const* outputs, int sampleCount) override;

    std::intptr_t Ask(Vst2::EffectOpcode opcode, int index = 0, std::intptr_t value = 0,
                      void* pointer = nullptr, float option = 0) {
        return effect_->dispatcher(effect_, opcode, index, value, pointer, option);
    }

private:
    std::string GetText(Vst2::EffectOpcode opcode, int index = 0);

    PluginLibrary library_;
    Vst2::AEffect* effect_ = nullptr;
    std::vector<float> unused_;  // for all other channels
    std::vector<float*> inputs_, outputs_;
};
