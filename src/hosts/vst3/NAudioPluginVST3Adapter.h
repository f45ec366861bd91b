#pragma once

#include <chrono>

#include "hosts/NHostTransport.h"
#include "hosts/NHostedEditor.h"
#include "hosts/vst3/NLatePositions.h"
#include "hosts/vst3/NVST3Object.h"
#include "pluginterfaces/vst/ivstaudioprocessor.h"
#include "pluginterfaces/vst/ivstcomponent.h"
#include "pluginterfaces/vst/ivsteditcontroller.h"
#include "pluginterfaces/vst/ivstevents.h"
#include "pluginterfaces/vst/ivstmidicontrollers.h"
#include "pluginterfaces/vst/ivstparameterchanges.h"
#include "pluginterfaces/vst/ivstprocesscontext.h"
#include "pluginterfaces/vst/vstspeaker.h"

class NAudioPluginVST3View;

using VST3AdapterInterfaces = NVST3Object<Steinberg::Vst::IComponent, Steinberg::Vst::IAudioProcessor,
                                          Steinberg::Vst::IEditController, Steinberg::Vst::IMidiMapping>;

/** A plug-in as VST3 hosts see it: the processor of sound and the controller of its parameters in one. */
class NAudioPluginVST3Adapter final : public VST3AdapterInterfaces, public NAudioPluginAdapter {
public:
    using tresult = Steinberg::tresult;
    using int32 = Steinberg::int32;
    using uint32 = Steinberg::uint32;
    using ParamID = Steinberg::Vst::ParamID;
    using SpeakerArrangement = Steinberg::Vst::SpeakerArrangement;

    /** Throws when there is no plug-in. */
    NAudioPluginVST3Adapter();
    ~NAudioPluginVST3Adapter() override { plugin_->SetHostAdapter(nullptr); }

    /** What the host offers to this instance. Null where it is silent. */
    Steinberg::FUnknown* HostContext() const { return hostContext_; }

    /** The one that shows the editor, or null. It belongs to the host, which may make others besides. */
    NAudioPluginVST3View* openView = nullptr;

    // Component and controller.
    tresult initialize(Steinberg::FUnknown* context) override;
    tresult terminate() override;
    tresult setState(Steinberg::IBStream* stream) override;
    tresult getState(Steinberg::IBStream* stream) override;

    // Component.
    tresult getControllerClassId(Steinberg::TUID) override { return Steinberg::kResultFalse; }
    tresult setIoMode(Steinberg::Vst::IoMode) override { return Steinberg::kNotImplemented; }
    int32 getBusCount(Steinberg::Vst::MediaType type, Steinberg::Vst::BusDirection direction) override;
    tresult getBusInfo(Steinberg::Vst::MediaType type, Steinberg::Vst::BusDirection direction, int32 index,
                       Steinberg::Vst::BusInfo& bus) override;
    tresult getRoutingInfo(Steinberg::Vst::RoutingInfo&, Steinberg::Vst::RoutingInfo&) override {
        return Steinberg::kNotImplemented;
    }
    tresult activateBus(Steinberg::Vst::MediaType type, Steinberg::Vst::BusDirection direction, int32 index,
                        Steinberg::TBool isActive) override;
    tresult setActive(Steinberg::TBool isActive) override;

    // Processor.
    tresult setBusArrangements(SpeakerArrangement* inputs, int32 inputCount, SpeakerArrangement* outputs,
                               int32 outputCount) override;
    tresult getBusArrangement(Steinberg::Vst::BusDirection direction, int32 index,
                              SpeakerArrangement& arrangement) override;
    tresult canProcessSampleSize(int32 size) override;
    uint32 getLatencySamples() override;
    tresult setupProcessing(Steinberg::Vst::ProcessSetup& setup) override;
    tresult setProcessing(Steinberg::TBool isProcessing) override;
    tresult process(Steinberg::Vst::ProcessData& data) override;
    uint32 getTailSamples() override;

    // Controller.
    tresult setComponentState(Steinberg::IBStream*) override { return Steinberg::kNotImplemented; }
    int32 getParameterCount() override;
    tresult getParameterInfo(int32 index, Steinberg::Vst::ParameterInfo& info) override;
    tresult getParamStringByValue(ParamID id, double position, Steinberg::Vst::String128 text) override;
    tresult getParamValueByString(ParamID id, Steinberg::Vst::TChar* text, double& position) override;
    double normalizedParamToPlain(ParamID, double position) override { return position; }
    double plainParamToNormalized(ParamID, double position) override { return position; }
    double getParamNormalized(ParamID id) override;
    /**
     * For hosts without sound. Those that have it send positions with it, and tell them here too late: these
     * count only if no block follows.
     */
    tresult setParamNormalized(ParamID id, double position) override;
    tresult setComponentHandler(Steinberg::Vst::IComponentHandler* handler) override;
    Steinberg::IPlugView* createView(Steinberg::FIDString name) override;
    tresult getMidiControllerAssignment(int32 bus, Steinberg::int16 channel,
                                        Steinberg::Vst::CtrlNumber controller, ParamID& id) override;

    // For the plug-in.
    void BeginTouch(int index) override;
    void EndTouch(int index) override;
    void SendAutomation(int index, double value) override;
    void SendBypassAutomation(bool isBypassed) override;
    bool ReportLatency() override;
    void ReportNewState() override;
    void GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message) override;
    bool ChangeEditorSize(int width, int height) override;
    void DoDeferredWork() override;

private:
    // The plug-in's own parameters come first, and have their index as an id.
    static constexpr ParamID bypassId = 32767;
    static constexpr ParamID firstControllerId = 10000;  // for the MIDI controllers that hosts send so
    static constexpr int controllerCount = Steinberg::Vst::kCountCtrlNumber;

    void* FindInterface(const Steinberg::TUID id) override;
    bool IsParameter(ParamID id) const { return id < static_cast<ParamID>(plugin_->GetParameterCount()); }
    bool HasPosition(ParamID id) const { return IsParameter(id) || id == bypassId; }
    /** The bypass comes after the parameters. */
    int IndexOf(ParamID id) const { return std::min(static_cast<int>(id), plugin_->GetParameterCount()); }
    static bool IsController(ParamID id) {
        return id >= firstControllerId && id < firstControllerId + controllerCount;
    }
    bool TellHost(const std::function<void(Steinberg::Vst::IComponentHandler&)>& message);
    void EndSound();
    bool HasLatePositions() const { return latestPosition_.load() > latestBlock_.load(); }
    void ApplyLatePositions();
    void PerformEdit(ParamID id, double position);
    bool HasSound() const;
    bool IsSurround() const { return plugin_->ChannelsPerGroup() > 2; }

    void Process(const Steinberg::Vst::ProcessData& data);
    void ApplyParameterChanges(Steinberg::Vst::IParameterChanges& changes);
    void ApplyParameterChange(ParamID id, double position);
    void ProcessController(int number, double position);
    void UpdateTransport(const Steinberg::Vst::ProcessContext& context);
    void ProcessEvents(Steinberg::Vst::IEventList& events);
    void ProcessSound(const Steinberg::Vst::ProcessData& data);

    NModuleHold module_ = NEnsureModule();
    SpeakerArrangement arrangements_[2] = {Steinberg::Vst::SpeakerArr::kStereo,
                                           Steinberg::Vst::SpeakerArr::kStereo};  // by direction
    Steinberg::IPtr<Steinberg::FUnknown> hostContext_;
    double sampleRate_ = 44100;
    using Time = std::chrono::steady_clock::time_point;
    std::atomic<Time> latestBlock_{}, latestPosition_{};  // when they came
    std::vector<Steinberg::Vst::Event> eventsOut_;
    std::atomic<Steinberg::Vst::IComponentHandler*> handler_ = nullptr;    // the host keeps it alive
    std::atomic<ParamID> reportedParameter_ = Steinberg::Vst::kNoParamId;  // its echo is ignored

    std::unique_ptr<NTarvikAudioEffectPlugin> plugin_ = NCreateAudioPlugin();
    NHostTransport transport_{plugin_->transport};
    NLatePositions latePositions_{plugin_->GetParameterCount() + 1};
    std::vector<const float*> inputs_;  // in groups as the plug-in wants them
    NHostedEditor editor_{*plugin_};
};
