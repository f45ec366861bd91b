#pragma once

#include "hosts/NHostTransport.h"
#include "hosts/NHostedEditor.h"
#include "hosts/vst2/VST2Interface.h"
#include "streams/NMemoryBlock.h"

namespace Vst2 {

/** A plug-in as VST 2.4 hosts see it. It goes when the host closes it. */
class NAudioPluginVSTAdapter final : public NAudioPluginAdapter {
public:
    /** Throws when there is no plug-in. */
    NAudioPluginVSTAdapter(HostCallback host, int hostVersion);
    ~NAudioPluginVSTAdapter() { plugin_->SetHostAdapter(nullptr); }

    AEffect* GetAEffect() { return &effect_; }

    void BeginTouch(int index) override { TellHost(HostOpcode::BeginEdit, index); }
    void EndTouch(int index) override { TellHost(HostOpcode::EndEdit, index); }
    void SendAutomation(int index, double value) override;
    void SendBypassAutomation(bool) override { ReportNewState(); }
    bool ReportLatency() override;
    void ReportNewState() override;
    void GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message) override;
    bool ChangeEditorSize(int width, int height) override;

private:
    static NAudioPluginVSTAdapter& Of(AEffect* effect) {
        return *static_cast<NAudioPluginVSTAdapter*>(effect->object);
    }
    std::intptr_t AskHost(HostOpcode opcode, std::int32_t index = 0, std::intptr_t value = 0,
                          void* pointer = nullptr, float option = 0) {
        return host_(&effect_, opcode, index, value, pointer, option);
    }
    void TellHost(HostOpcode opcode, int index = 0, float value = 0);
    std::intptr_t Dispatch(EffectOpcode opcode, std::int32_t index, std::intptr_t value, void* pointer,
                           float option);

    bool CloseEditor();
    bool GetEditorRectangle(const ERect** rectangle);
    void Resume();
    void ShowLatency();
    void SetSampleRate(float sampleRate);
    void SetParameter(int index, float value);
    std::intptr_t GetChunk(const void** data);
    std::intptr_t SetChunk(NBytes chunk);
    bool GetPinProperties(const NStringList& names, int index, PinProperties& pin) const;
    bool SetSpeakerArrangement(const SpeakerArrangement* input, const SpeakerArrangement* output);

    void Process(const float* const* inputs, float* const* outputs, int sampleCount, bool isReplacing);
    const TimeInfo* UpdatePosition(int mask);
    void UpdateTransport();
    void ReceiveMIDI(const Events& events);
    void SendMIDI();

    NModuleHold module_ = NEnsureModule();
    HostCallback host_;
    AEffect effect_;
    std::mutex latencyLock_;
    NMemoryBlock chunk_;  // the host reads it until it asks for the next one
    std::vector<MIDIEvent> midiOut_;
    std::vector<std::intptr_t> midiOutList_;   // an Events record
    std::atomic<int> reportedParameter_ = -1;  // its echo from the host is ignored

    std::unique_ptr<NTarvikAudioEffectPlugin> plugin_ = NCreateAudioPlugin();
    NHostTransport transport_{plugin_->transport};
    int groupSize_;                     // of channels, as the host has them
    int inputCount_, outputCount_;      // of each group, that hold sound
    std::vector<const float*> inputs_;  // in groups as the plug-in wants them
    NHostedEditor editor_{*plugin_};
    ERect editorRectangle_ = {};
};

}  // namespace Vst2
