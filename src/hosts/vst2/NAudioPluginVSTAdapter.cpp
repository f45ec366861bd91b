#include "hosts/vst2/NAudioPluginVSTAdapter.h"

#include <algorithm>
#include <cstring>

#include "hosts/NPluginState.h"
#include "hosts/vst2/NEditorPump.h"
#include "platform/HostView.h"
#include "platform/Waiting.h"
#include "streams/NEncoding.h"

namespace Vst2 {

static constexpr int mostCharacters = 24;  // of texts, in buffers of the host

static std::intptr_t CopyText(void* destination, const NString& text) {
    const std::string bytes = NToASCII(text).substr(0, mostCharacters);
    std::memcpy(destination, bytes.c_str(), bytes.size() + 1);
    return !bytes.empty();
}

/** Leaves out what stands in the middle: all names have to differ. */
static NString GetShortName(const NAudioPlugin& plugin, int index) {
    const NString id = plugin.GetParameterID(index);
    if (id.Length() <= mostCharacters) return id;
    const NString name = plugin.GetParameterName(index);
    if (name.Length() <= mostCharacters) return name;
    constexpr int endLength = 14;
    return name.Mid(0, mostCharacters - endLength - 1) + "~" + name.Mid(name.Length() - endLength);
}

/** 1 for yes, -1 for no, 0 for things that the plug-in has not heard of. */
static std::intptr_t CanDo(std::string_view ability, bool sendsMIDI) {
    static constexpr struct {
        std::string_view ability;
        int answer;
    } answers[] = {{"receiveVstEvents", 1},
                   {"receiveVstEvent", 1},
                   {"receiveVstMidiEvents", 1},
                   {"receiveVstMidiEvent", 1},
                   {"sendVstEvents", -1},
                   {"sendVstEvent", -1},
                   {"sendVstMidiEvents", -1},
                   {"sendVstMidiEvent", -1},
                   {"plugAsChannelInsert", 1},
                   {"canMono", 1},
                   {"plugAsSend", 1},
                   {"receiveVstTimeInfo", 1},
                   {"bypass", -1}};
    const auto found = std::ranges::find(answers, ability, [](const auto& row) { return row.ability; });
    if (found == std::end(answers)) return 0;
    return sendsMIDI && ability.starts_with("send") ? 1 : found->answer;
}

NAudioPluginVSTAdapter::NAudioPluginVSTAdapter(HostCallback host, int hostVersion) : host_(host) {
    // Older hosts know nothing beyond stereo.
    constexpr int surroundVersion = 2300;
    const bool knowsSurround = hostVersion >= surroundVersion;
    groupSize_ = knowsSurround ? plugin_->ChannelsPerGroup() : std::min(plugin_->ChannelsPerGroup(), 2);
    inputCount_ = outputCount_ = groupSize_;
    inputs_.resize(plugin_->GetInputGroupCount() * NAudioBlock::groupStride);

    effect_.dispatcher = [](AEffect* effect, EffectOpcode opcode, auto... arguments) {
        return NGuard(0, [&] { return Of(effect).Dispatch(opcode, arguments...); });
    };
    effect_.process = [](AEffect* effect, float** inputs, float** outputs, std::int32_t count) {
        NGuard([&] { Of(effect).Process(inputs, outputs, count, false); });
    };
    effect_.processReplacing = [](AEffect* effect, float** inputs, float** outputs, std::int32_t count) {
        NGuard([&] { Of(effect).Process(inputs, outputs, count, true); });
    };
    effect_.setParameter = [](AEffect* effect, std::int32_t index, float value) {
        Of(effect).SetParameter(index, value);
    };
    effect_.getParameter = [](AEffect* effect, std::int32_t index) {
        return static_cast<float>(Of(effect).plugin_->GetParameter(index));
    };
    effect_.numParams = plugin_->GetParameterCount();
    effect_.numInputs = plugin_->GetInputGroupCount() * groupSize_;
    effect_.numOutputs = groupSize_;
    effect_.flags = AEffect::canReplace | AEffect::programsAreChunks;
    if (NHostedEditor::Exists()) effect_.flags |= AEffect::hasEditor;
    effect_.object = this;
    effect_.uniqueID = FourCharacters(product.id);

    plugin_->SetHostAdapter(this);
    plugin_->SetChannels(groupSize_, groupSize_);
    plugin_->Activate();
    ShowLatency();
}

std::intptr_t NAudioPluginVSTAdapter::Dispatch(EffectOpcode opcode, std::int32_t index, std::intptr_t value,
                                               void* pointer, float option) {
    switch (opcode) {
        case EffectOpcode::Close:
            if (CloseEditor()) delete this;
            return 1;

        case EffectOpcode::GetProgramName:     // there are no programs
        case EffectOpcode::GetParameterLabel:  // units are part of the value's text
            return CopyText(pointer, {});
        case EffectOpcode::GetParameterDisplay:
            return CopyText(pointer, plugin_->GetParameterValueName(index));
        case EffectOpcode::GetParameterName:
            return CopyText(pointer, GetShortName(*plugin_, index));
        case EffectOpcode::CanBeAutomated:
            return index >= 0 && index < plugin_->GetParameterCount();

        case EffectOpcode::SetSampleRate:
            SetSampleRate(option);
            return 0;
        case EffectOpcode::SetActive:
            if (value) Resume();
            return 0;
        case EffectOpcode::ProcessEvents:
            ReceiveMIDI(*static_cast<const Events*>(pointer));
            return 1;

        case EffectOpcode::GetEditorRectangle:
            return GetEditorRectangle(static_cast<const ERect**>(pointer));
        case EffectOpcode::OpenEditor:
            if (!editor_.Open(reinterpret_cast<std::uintptr_t>(pointer))) return 0;
            editor_.FollowHostWindow();
            NEditorPump::Get().Add(editor_);
            return 1;
        case EffectOpcode::CloseEditor:
            return CloseEditor();
        case EffectOpcode::EditorIdle:
            NEditorPump::Get().HostIsIdle();
            Pump();
            return 0;
        case EffectOpcode::KeyDown:
        case EffectOpcode::KeyUp:
            return editor_.ProcessKey(static_cast<char16_t>(index), static_cast<int>(value),
                                      opcode == EffectOpcode::KeyDown);

        case EffectOpcode::GetChunk:
            return GetChunk(static_cast<const void**>(pointer));
        case EffectOpcode::SetChunk:
            return SetChunk({static_cast<const std::uint8_t*>(pointer), static_cast<std::size_t>(value)});

        case EffectOpcode::GetInputProperties:
            return GetPinProperties(plugin_->InputChannelNames(), index,
                                    *static_cast<PinProperties*>(pointer));
        case EffectOpcode::GetOutputProperties:
            return GetPinProperties(plugin_->OutputChannelNames(), index,
                                    *static_cast<PinProperties*>(pointer));
        case EffectOpcode::SetSpeakerArrangement:
            return SetSpeakerArrangement(reinterpret_cast<const SpeakerArrangement*>(value),
                                         static_cast<const SpeakerArrangement*>(pointer));

        case EffectOpcode::GetSpeakerArrangement:  // there is none to tell
            for (void* answer : {reinterpret_cast<void*>(value), pointer})
                if (answer) *static_cast<void**>(answer) = nullptr;
            return 0;

        case EffectOpcode::GetEffectName:
        case EffectOpcode::GetProductName:
            return CopyText(pointer, plugin_->ProductName());
        case EffectOpcode::GetVendorName:
            return CopyText(pointer, plugin_->MakerName());
        case EffectOpcode::CanDo:
            return CanDo(static_cast<const char*>(pointer), plugin_->SendsMIDI());
        case EffectOpcode::GetProtocolVersion:
            return 2400;
        default:
            return 0;
    }
}

bool NAudioPluginVSTAdapter::GetEditorRectangle(const ERect** rectangle) {
    const std::optional<NSize> size = editor_.GetSize();
    if (!size) return false;
    editorRectangle_ = {.top = 0,
                        .left = 0,
                        .bottom = static_cast<std::int16_t>(size->height),
                        .right = static_cast<std::int16_t>(size->width)};
    *rectangle = &editorRectangle_;
    return true;
}

bool NAudioPluginVSTAdapter::CloseEditor() {
    NEditorPump::Get().Remove(editor_);
    return editor_.Close();
}

// Settings.

void NAudioPluginVSTAdapter::Resume() {
    AskHost(HostOpcode::WantMIDI, 0, 1);
    plugin_->Activate();
    ShowLatency();
}

void NAudioPluginVSTAdapter::SetSampleRate(float sampleRate) {
    constexpr float lowestRate = 100;
    if (!(sampleRate > lowestRate)) return;
    plugin_->SetSampleRate(sampleRate);
    plugin_->InitProcessing();
    ShowLatency();
}

void NAudioPluginVSTAdapter::SetParameter(int index, float value) {
    if (index != reportedParameter_) plugin_->SetParameter(index, value);
}

void NAudioPluginVSTAdapter::SendAutomation(int index, double value) {
    const GuiLock guard;
    reportedParameter_ = index;
    TellHost(HostOpcode::Automate, index, static_cast<float>(value));
    reportedParameter_ = -1;
}

/**
 * Ardour keeps the tempo for each thread. It crashes where it records automation on one that has never asked
 * for it, such as its own for VST 2.4 editors.
 */
void NAudioPluginVSTAdapter::TellHost(HostOpcode opcode, int index, float value) {
    const GuiLock guard;
    CallHost([&] {
        AskHost(HostOpcode::GetTempo);
        AskHost(opcode, index, 0, nullptr, value);
    });
}

/**
 * Hosts read it in the record of the effect. They may change it on any thread, while one of ours shows what
 * it was before: that must not come last.
 */
void NAudioPluginVSTAdapter::ShowLatency() {
    const std::lock_guard guard(latencyLock_);
    std::atomic_ref(effect_.initialDelay) = plugin_->GetLatency();
}

bool NAudioPluginVSTAdapter::ReportLatency() {
    ShowLatency();
    TellHost(HostOpcode::IOChanged);
    return true;
}

/**
 * Some hosts only take note of parameters. One is sent as it is, which hardly any song automates: hosts may
 * record it, or stop playing its automation.
 */
void NAudioPluginVSTAdapter::ReportNewState() {
    TellHost(HostOpcode::UpdateDisplay);
    const int index = plugin_->FindParameter(plugin_->midiSlots.noteControllers.back().value);
    SendAutomation(index, plugin_->GetParameter(index));
}

bool NAudioPluginVSTAdapter::ChangeEditorSize(int width, int height) {
    const GuiLock guard;
    bool isResized = false;
    if (!NEditorPump::Get().IsThisThread())  // where the host's toolkit could crash
        CallHost([&] { isResized = AskHost(HostOpcode::SizeWindow, width, height) != 0; });
    if (!isResized) editor_.ResizeHostWindow({width, height});
    return true;
}

std::intptr_t NAudioPluginVSTAdapter::GetChunk(const void** data) {
    chunk_ = NSavePluginState(*plugin_);
    *data = chunk_.Bytes().data();
    return std::ssize(chunk_.Bytes());
}

std::intptr_t NAudioPluginVSTAdapter::SetChunk(NBytes chunk) {
    NLoadPluginState(*plugin_, chunk);
    ShowLatency();
    return 1;
}

bool NAudioPluginVSTAdapter::GetPinProperties(const NStringList& names, int index, PinProperties& pin) const {
    const int group = index / groupSize_, channel = index % groupSize_;
    const int name = group * plugin_->ChannelsPerGroup() + channel;
    if (index < 0 || name >= names.Count()) return false;
    const bool isStereo = groupSize_ == 2;
    CopyText(pin.label, names[name]);
    pin.flags = PinProperties::isActive | (isStereo ? PinProperties::isStereo : PinProperties::usesSpeaker);
    pin.arrangementType = isStereo ? PinProperties::stereo : PinProperties::music71;
    return true;
}

bool NAudioPluginVSTAdapter::SetSpeakerArrangement(const SpeakerArrangement* input,
                                                   const SpeakerArrangement* output) {
    if (input && input->numChannels > effect_.numInputs) return false;
    if (output && output->numChannels > effect_.numOutputs) return false;
    const int inputCount = input ? std::min(input->numChannels, groupSize_) : 0;
    const int outputCount = output ? std::min(output->numChannels, groupSize_) : 0;
    inputCount_ = inputCount > 0 ? inputCount : groupSize_;
    outputCount_ = outputCount > 0 ? outputCount : groupSize_;
    plugin_->SetChannels(inputCount, std::max(outputCount, 1));
    return true;
}

// Sound.

void NAudioPluginVSTAdapter::Process(const float* const* inputs, float* const* outputs, int sampleCount,
                                     bool isReplacing) {
    if (sampleCount <= 0 || !inputs || !outputs) return;
    if (plugin_->UsesTransport()) UpdateTransport();
    for (int channel = 0; channel < effect_.numInputs; ++channel) {
        const int group = channel / groupSize_, inGroup = channel % groupSize_;
        inputs_[group * NAudioBlock::groupStride + inGroup] =
            inGroup < inputCount_ ? inputs[channel] : nullptr;
    }
    std::array<float*, NAudioBlock::groupStride> allOutputs{};
    std::copy_n(outputs, outputCount_, allOutputs.begin());
    plugin_->ProcessBlock({inputs_.data(), allOutputs.data(), sampleCount, isReplacing});
    SendMIDI();
}

const TimeInfo* NAudioPluginVSTAdapter::UpdatePosition(int mask) {
    const auto* time = reinterpret_cast<const TimeInfo*>(AskHost(HostOpcode::GetTime, 0, mask));
    if (!time) return nullptr;
    NTransport& transport = plugin_->transport;
    transport.position = time->ppqPos;
    transport.tempo = time->tempo;
    transport.numerator = time->timeSigNumerator;
    transport.denominator = time->timeSigDenominator;
    transport_.SetBarStart(time->barStartPos);
    return time;
}

void NAudioPluginVSTAdapter::UpdateTransport() {
    const TimeInfo* time = UpdatePosition(TimeInfo::transportMask);
    if (!time) return;
    transport_.SetCycle(time->cycleStartPos, time->cycleEndPos);
    transport_.SetPlaying(time->flags & TimeInfo::isPlaying);
}

void NAudioPluginVSTAdapter::ReceiveMIDI(const Events& events) {
    if (events.numEvents > 0) UpdatePosition(TimeInfo::positionMask);
    for (const MIDIEvent* event : std::span(events.events, std::max(events.numEvents, 0)))
        if (event->type == MIDIEvent::midiType) plugin_->ProcessMessage(event->deltaFrames, event->midiData);
}

void NAudioPluginVSTAdapter::GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message) {
    midiOut_.push_back({.deltaFrames = sampleOffset, .midiData = message});
}

void NAudioPluginVSTAdapter::SendMIDI() {
    if (midiOut_.empty()) return;
    midiOutList_ = {std::ssize(midiOut_), 0};
    for (MIDIEvent& event : midiOut_) midiOutList_.push_back(reinterpret_cast<std::intptr_t>(&event));
    AskHost(HostOpcode::ProcessEvents, 0, 0, midiOutList_.data());
    midiOut_.clear();
}

}  // namespace Vst2
