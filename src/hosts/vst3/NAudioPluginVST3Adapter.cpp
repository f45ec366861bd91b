#include "hosts/vst3/NAudioPluginVST3Adapter.h"

#include <bit>

#include "core/NRound.h"
#include "hosts/NPluginState.h"
#include "hosts/vst3/CopyText.h"
#include "pluginterfaces/base/ibstream.h"
#include "streams/NMemoryStream.h"

using namespace Steinberg;
using namespace Steinberg::Vst;

static int CountChannels(SpeakerArrangement arrangement) { return std::popcount(arrangement); }

NAudioPluginVST3Adapter::NAudioPluginVST3Adapter()
    : inputs_(plugin_->GetInputGroupCount() * NAudioBlock::groupStride) {
    // Some hosts keep to the channels that there are at first.
    std::ranges::fill(arrangements_, IsSurround() ? SpeakerArr::k71Music : SpeakerArr::kStereo);
    plugin_->InitProcessing();
}

tresult NAudioPluginVST3Adapter::initialize(FUnknown* context) {
    return NGuard(kResultFalse, [&] {
        hostContext_ = context;
        plugin_->SetHostAdapter(this);
        return kResultOk;
    });
}

/** From now on the host hears nothing more, not even from a thread that has begun to tell it something. */
tresult NAudioPluginVST3Adapter::terminate() {
    plugin_->SetHostAdapter(nullptr);
    hostContext_ = nullptr;
    return setComponentHandler(nullptr);
}

void* NAudioPluginVST3Adapter::FindInterface(const TUID id) {
    return FindIn({{FUnknown_iid, static_cast<IComponent*>(this)},
                   {IPluginBase_iid, static_cast<IComponent*>(this)},
                   {IComponent_iid, static_cast<IComponent*>(this)},
                   {IAudioProcessor_iid, static_cast<IAudioProcessor*>(this)},
                   {IEditController_iid, static_cast<IEditController*>(this)},
                   {IMidiMapping_iid, static_cast<IMidiMapping*>(this)}},
                  id);
}

// State.

tresult NAudioPluginVST3Adapter::getState(IBStream* stream) {
    return NGuard(kResultFalse, [&] {
        ApplyLatePositions();
        const NMemoryBlock state = NSavePluginState(*plugin_);
        void* bytes = const_cast<std::uint8_t*>(state.Bytes().data());
        return stream->write(bytes, static_cast<int32>(state.Bytes().size()));
    });
}

static NMemoryBlock ReadAll(IBStream& stream) {
    NMemoryStream bytes;
    std::uint8_t buffer[4096];
    for (;;) {
        int32 count = 0;
        const tresult result = stream.read(buffer, sizeof buffer, &count);
        if (result != kResultOk || count <= 0) return bytes.GetSharedBlock();
        bytes.Write({buffer, static_cast<std::size_t>(count)});
    }
}

tresult NAudioPluginVST3Adapter::setState(IBStream* stream) {
    return NGuard(kResultFalse, [&] {
        ApplyLatePositions();  // they are older
        NLoadPluginState(*plugin_, ReadAll(*stream).Bytes());
        return kResultOk;
    });
}

// Buses: one for each group of channels, and one for MIDI.

int32 NAudioPluginVST3Adapter::getBusCount(MediaType type, BusDirection direction) {
    if (direction != kInput && direction != kOutput) return 0;
    if (type == kEvent) return direction == kInput || plugin_->SendsMIDI() ? 1 : 0;
    return direction == kInput ? plugin_->GetInputGroupCount() : 1;
}

static NString NameBus(MediaType type, BusDirection direction, bool isMain) {
    if (type == kEvent) return NString::Borrow(direction == kInput ? "Midi In" : "Midi Out");
    if (direction == kOutput) return "Stereo Out";
    return isMain ? NString("Stereo In") : NString("Sidechain");
}

tresult NAudioPluginVST3Adapter::getBusInfo(MediaType type, BusDirection direction, int32 index,
                                            BusInfo& bus) {
    if (index < 0 || index >= getBusCount(type, direction)) return kInvalidArgument;
    const bool isMain = index == 0;
    constexpr int midiChannelCount = 16;
    bus.mediaType = type;
    bus.direction = direction;
    bus.channelCount = type == kEvent ? midiChannelCount : CountChannels(arrangements_[direction]);
    bus.busType = isMain ? kMain : kAux;
    bus.flags = isMain ? BusInfo::kDefaultActive : 0;
    CopyText(bus.name, NameBus(type, direction, isMain));
    return kResultOk;
}

tresult NAudioPluginVST3Adapter::activateBus(MediaType type, BusDirection direction, int32 index, TBool) {
    return index >= 0 && index < getBusCount(type, direction) ? kResultOk : kInvalidArgument;
}

tresult NAudioPluginVST3Adapter::getBusArrangement(BusDirection direction, int32 index,
                                                   SpeakerArrangement& arrangement) {
    if (index < 0 || index >= getBusCount(kAudio, direction)) return kInvalidArgument;
    arrangement = arrangements_[direction];
    return kResultOk;
}

tresult NAudioPluginVST3Adapter::setBusArrangements(SpeakerArrangement* inputs, int32 inputCount,
                                                    SpeakerArrangement* outputs, int32 outputCount) {
    const SpeakerArrangement widest = IsSurround() ? SpeakerArr::k80Music : SpeakerArr::kStereo;
    const auto list = [](const SpeakerArrangement* arrangements, int32 count) {
        const bool hasAny = arrangements && count > 0;
        return std::span(arrangements, hasAny ? static_cast<std::size_t>(count) : 0);
    };
    const std::span<const SpeakerArrangement> wanted[] = {list(inputs, inputCount),
                                                          list(outputs, outputCount)};
    const auto isTooWide = [&](SpeakerArrangement arrangement) {
        return CountChannels(arrangement) > plugin_->ChannelsPerGroup();
    };
    bool isPossible = true;
    for (const BusDirection direction : {kInput, kOutput}) {
        if (wanted[direction].empty()) continue;
        const bool fits = std::ranges::none_of(wanted[direction], isTooWide);
        arrangements_[direction] = fits ? wanted[direction].front() : widest;
        isPossible = isPossible && fits;
    }
    plugin_->SetChannels(CountChannels(arrangements_[kInput]), CountChannels(arrangements_[kOutput]));
    return isPossible ? kResultOk : kResultFalse;
}

// Sound.

tresult NAudioPluginVST3Adapter::canProcessSampleSize(int32 size) {
    return size == kSample32 ? kResultTrue : kResultFalse;
}

tresult NAudioPluginVST3Adapter::setupProcessing(ProcessSetup& setup) {
    constexpr double lowestRate = 100;
    if (setup.symbolicSampleSize != kSample32) return kResultFalse;
    if (setup.sampleRate > lowestRate) {
        sampleRate_ = NRound(setup.sampleRate);
        plugin_->SetSampleRate(sampleRate_);
        plugin_->InitProcessing();
    }
    return kResultOk;
}

tresult NAudioPluginVST3Adapter::setActive(TBool isActive) {
    EndSound();
    if (isActive) plugin_->Activate();
    return kResultOk;
}

tresult NAudioPluginVST3Adapter::setProcessing(TBool isProcessing) {
    if (!isProcessing) EndSound();
    return kNotImplemented;
}

void NAudioPluginVST3Adapter::EndSound() {
    ApplyLatePositions();
    latestBlock_ = Time();
}

uint32 NAudioPluginVST3Adapter::getLatencySamples() { return plugin_->GetLatency(); }

uint32 NAudioPluginVST3Adapter::getTailSamples() {
    const int tail = plugin_->GetHostTailSize();
    return tail < 0 ? kInfiniteTail : tail;
}

tresult NAudioPluginVST3Adapter::process(ProcessData& data) {
    NGuard([&] { Process(data); });
    return kResultOk;
}

void NAudioPluginVST3Adapter::Process(const ProcessData& data) {
    // Hosts that have stopped send parameters without sound.
    if (data.inputParameterChanges) ApplyParameterChanges(*data.inputParameterChanges);
    if (data.numSamples <= 0) return;
    latestBlock_ = std::chrono::steady_clock::now();
    if (data.processContext && plugin_->UsesTransport()) UpdateTransport(*data.processContext);
    if (data.inputEvents) ProcessEvents(*data.inputEvents);
    if (data.numOutputs > 0 && data.outputs) ProcessSound(data);
    if (!data.outputEvents) return;
    for (Event& event : eventsOut_) data.outputEvents->addEvent(event);
    eventsOut_.clear();
}

void NAudioPluginVST3Adapter::ApplyParameterChanges(IParameterChanges& changes) {
    for (int32 index = 0; index < changes.getParameterCount(); ++index) {
        IParamValueQueue* points = changes.getParameterData(index);
        int32 offset = 0;
        ParamValue position = 0;
        if (points && points->getPoint(points->getPointCount() - 1, offset, position) == kResultOk)
            ApplyParameterChange(points->getParameterId(), position);
    }
}

void NAudioPluginVST3Adapter::ApplyParameterChange(ParamID id, double position) {
    if (id == reportedParameter_) return;
    if (IsController(id)) return ProcessController(id - firstControllerId, position);
    if (!HasPosition(id)) return;
    latePositions_.Forget(IndexOf(id));
    if (id == bypassId) {
        plugin_->isBypassed = position > 0.5;
    } else {
        plugin_->SetParameterIfChanged(static_cast<int>(id), position);
    }
}

void NAudioPluginVST3Adapter::ProcessController(int number, double position) {
    NMIDIEvent event{
        .position = plugin_->transport.position, .isOfAnyChannel = true, .number = number, .value = position};
    switch (number) {
        case kPitchBend:
            event.type = NMIDIEvent::Type::PitchBend;
            event.value = position * 2 - 1;
            break;
        case kAfterTouch:
            event.type = NMIDIEvent::Type::Aftertouch;
            event.number = NMIDIEvent::wholeChannel;
            break;
        default:
            event.type = NMIDIEvent::Type::Controller;
    }
    plugin_->ProcessEvent(event);
}

void NAudioPluginVST3Adapter::UpdateTransport(const ProcessContext& context) {
    const auto has = [&](uint32 flag) { return (context.state & flag) != 0; };
    NTransport& transport = plugin_->transport;
    if (has(ProcessContext::kProjectTimeMusicValid)) transport.position = context.projectTimeMusic;
    if (has(ProcessContext::kTempoValid)) transport.tempo = context.tempo;
    if (has(ProcessContext::kTimeSigValid)) {
        transport.numerator = context.timeSigNumerator;
        transport.denominator = context.timeSigDenominator;
    }
    if (has(ProcessContext::kBarPositionValid)) transport_.SetBarStart(context.barPositionMusic);
    const bool isCycle = has(ProcessContext::kCycleActive);
    transport_.SetCycle(isCycle ? context.cycleStartMusic : 0, isCycle ? context.cycleEndMusic : 0);
    transport_.SetPlaying(has(ProcessContext::kPlaying));
}

void NAudioPluginVST3Adapter::ProcessEvents(IEventList& events) {
    const NTransport& transport = plugin_->transport;
    for (int32 index = 0; index < events.getEventCount(); ++index) {
        Event event{};
        if (events.getEvent(index, event) != kResultOk) continue;
        NMIDIEvent note{.sampleOffset = event.sampleOffset};
        if (plugin_->UsesTransport())
            note.position = transport.position + event.sampleOffset * transport.tempo / (sampleRate_ * 60);
        const auto process = [&](const auto& data, bool isOn) {
            note.channel = data.channel;
            note.number = data.pitch;
            note.value = data.velocity;
            note.isOn = isOn;
            plugin_->ProcessEvent(note);
        };
        switch (event.type) {
            case Event::kNoteOnEvent:
                process(event.noteOn, true);
                break;
            case Event::kNoteOffEvent:
                process(event.noteOff, false);
                break;
            case Event::kDataEvent:
                plugin_->ProcessMessage(event.sampleOffset, {event.data.bytes, event.data.size});
                break;
        }
    }
}

/** The channels of a bus. Hosts may pass more than were agreed on: Ardour adds a silent one to one input. */
static std::span<float* const> ChannelsOf(const AudioBusBuffers* buses, int busCount, int bus,
                                          SpeakerArrangement agreed) {
    if (!buses || bus >= busCount || !buses[bus].channelBuffers32) return {};
    const int count = std::clamp(buses[bus].numChannels, 0, CountChannels(agreed));
    return {buses[bus].channelBuffers32, static_cast<std::size_t>(count)};
}

void NAudioPluginVST3Adapter::ProcessSound(const ProcessData& data) {
    std::ranges::fill(inputs_, nullptr);
    for (int group = 0; group < plugin_->GetInputGroupCount(); ++group) {
        const auto firstInput = inputs_.begin() + group * NAudioBlock::groupStride;
        std::ranges::copy(ChannelsOf(data.inputs, data.numInputs, group, arrangements_[kInput]), firstInput);
    }
    std::array<float*, NAudioBlock::groupStride> outputs{};
    std::ranges::copy(ChannelsOf(data.outputs, data.numOutputs, 0, arrangements_[kOutput]), outputs.begin());
    plugin_->ProcessBlock({inputs_.data(), outputs.data(), data.numSamples});
    data.outputs[0].silenceFlags = 0;
}

void NAudioPluginVST3Adapter::GenerateMIDIEvent(int sampleOffset,
                                                const std::array<std::uint8_t, 4>& message) {
    const auto [status, pitch, velocity, unused] = message;
    const auto channel = static_cast<int16>(status & 15);
    const float level = velocity / 127.0f;
    constexpr int32 anyNote = -1;
    Event event{};
    event.sampleOffset = sampleOffset;
    switch (status >> 4) {
        case 8:
            event.type = Event::kNoteOffEvent;
            event.noteOff = {channel, pitch, level, anyNote, 0};
            break;
        case 9:
            event.type = Event::kNoteOnEvent;
            event.noteOn = {channel, pitch, 0, level, 0, anyNote};
            break;
        default:
            return;
    }
    eventsOut_.push_back(event);
}
