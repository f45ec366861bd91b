#pragma once

#include "pluginterfaces/base/smartpointer.h"
#include "pluginterfaces/vst/ivstaudioprocessor.h"
#include "pluginterfaces/vst/ivstcomponent.h"
#include "pluginterfaces/vst/ivsteditcontroller.h"
#include "tools/host/HostedPlugin.h"
#include "tools/host/PluginLibrary.h"

/** A plug-in of the VST3 kind whose component is its controller, too. */
class Vst3Plugin final : public HostedPlugin {
public:
    Vst3Plugin(const std::string& bundle, double sampleRate, int blockSize);
    ~Vst3Plugin() override;

    std::string Name() override { return name_; }
    int Latency() override { return static_cast<int>(processor_->getLatencySamples()); }

    int ParameterCount() override { return controller_->getParameterCount(); }
    std::string ParameterName(int index) override;
    std::string ParameterText(int index) override;
    double Parameter(int index) override { return controller_->getParamNormalized(ids_[index]); }
    /** Together with the next block. */
    void SetParameter(int index, double position) override;
    void SetParameterText(int index, const std::string& text) override;

    std::vector<std::uint8_t> SaveState() override;
    bool LoadState(std::span<const std::uint8_t> state) override;
    void Process(float* const* inputs, float* const* outputs, int sampleCount) override;

    Steinberg::Vst::IComponent& Component() { return *component_; }
    Steinberg::Vst::IAudioProcessor& Processor() { return *processor_; }
    Steinberg::Vst::IEditController& Controller() { return *controller_; }

private:
    PluginLibrary library_;
    std::string name_;
    std::vector<Steinberg::Vst::ParamID> ids_;  // of the parameters
    Steinberg::IPtr<Steinberg::Vst::IComponent> component_;
    Steinberg::IPtr<Steinberg::Vst::IAudioProcessor> processor_;
    Steinberg::IPtr<Steinberg::Vst::IEditController> controller_;
};
