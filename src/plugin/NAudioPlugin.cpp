#include "plugin/NAudioPlugin.h"

#include <algorithm>

#include "core/NFormat.h"
#include "vector/FloatEnvironment.h"

static void AddBus(NStringList& names, const NString& bus, const NString& number, bool isSurround) {
    if (isSurround) {
        for (int channel = 0; channel < NAudioBlock::groupStride; ++channel)
            names.Add(NFormatText("{0}{1} {2}", bus, number, channel));
    } else {
        names.Add(bus + " L" + number);
        names.Add(bus + " R" + number);
    }
}

static NStringList NameOutputs(bool isSurround) {
    NStringList names;
    AddBus(names, "Out", {}, isSurround);
    return names;
}

static NStringList NameInputs(int busCount, bool isSurround) {
    NStringList names;
    AddBus(names, "In", {}, isSurround);
    for (int bus = 1; bus < busCount; ++bus)
        AddBus(names, "Sidechain", busCount > 2 ? NFormatText(" {0}", bus) : NString(), isSurround);
    return names;
}

NAudioPlugin::NAudioPlugin(NString productName, NString makerName, NEffectInterface effect, bool isSurround)
    : productName_(std::move(productName)),
      makerName_(std::move(makerName)),
      host_(effect, [this](auto request, auto argument) { return HandleRequest(request, argument); }),
      inputChannelNames_(NameInputs(Effect().Description().inputBusCount, isSurround)),
      outputChannelNames_(NameOutputs(isSurround)),
      processing_(Effect(), GetInputGroupCount(), ChannelsPerGroup()),
      usedChannelCount_(ChannelsPerGroup()),
      missedSound_(GetInputGroupCount(), ChannelsPerGroup()) {
    Effect().UseLock(pluginLock_);
    if (NMIDIListener* listener = Effect().Description().listener) AddListener(*listener);
    onDeferredWork_.Connect<&NAudioPlugin::OnDeferredWork>(this);
    onRefresh_.Connect<&NAudioPlugin::RefreshEditor>(this);
    onRefresh_.comesLast = true;
    CreateParameters();
}

void NAudioPlugin::SetHostAdapter(NAudioPluginAdapter* adapter) {
    deferredWork_.Stop();
    hostAdapter_ = adapter;
    if (adapter) deferredWork_.Start();
}

std::int64_t NAudioPlugin::HandleRequest(NHostRequest request, std::int64_t argument) {
    switch (request) {
        case NHostRequest::SettingsChanged:
            FollowSettings();
            OnStateEdited();
            break;
        case NHostRequest::StateEdited:
            OnStateEdited();
            break;
        case NHostRequest::UpdateMaximumBlockLength:  // is read for each block
        case NHostRequest::ConnectObjects:            // they are asked when they are shown
            break;
        case NHostRequest::AllParametersChanged:
            needsFullRefresh_ = true;
            break;
        case NHostRequest::ParameterChanged:
        case NHostRequest::BeginTouch:
        case NHostRequest::EndTouch:
            return HandleParameterRequest(request, argument);
        case NHostRequest::DestroyDynamicParameters:
            DestroyDynamicParameters();
            break;
        case NHostRequest::CreateDynamicParameters:
            CreateDynamicParameters();
            break;
        default:
            return -1;
    }
    deferredWork_.Request();
    return 0;
}

std::int64_t NAudioPlugin::HandleParameterRequest(NHostRequest request, std::int64_t parameter) {
    const auto parameters = Effect().Description().parameters;
    if (parameter < 0 || parameter >= std::ssize(parameters)) return -1;
    const int index = FindParameter(parameters[parameter]);
    if (request == NHostRequest::BeginTouch) BeginTouch(index);
    if (request == NHostRequest::ParameterChanged) SendAutomation(index);
    if (request == NHostRequest::EndTouch) EndTouch(index);
    return 0;
}

void NAudioPlugin::SetChannels(int inputCount, int outputCount) {
    const int usedCount = std::max(inputCount, outputCount);
    if (usedChannelCount_.exchange(usedCount) != usedCount) InitProcessing();
}

void NAudioPlugin::SetSampleRate(double sampleRate) {
    constexpr double lowest = 100, highest = 2e6;
    if (sampleRate >= lowest && sampleRate <= highest) hostSampleRate_ = sampleRate;
}

void NAudioPlugin::InitProcessing() {
    NGuard([&] {
        const Pause pause(*this);
        processing_.Prepare(settings_, usedChannelCount_, hostSampleRate_);
    });
    needsFullRefresh_ = true;
    deferredWork_.Request();
}

void NAudioPlugin::Activate() {
    {
        const Pause pause(*this);
        processing_.Stop();
        InitProcessing();
    }
    reportedLatency_ = GetLatency();
}

void NAudioPlugin::ResetSound() {
    AwaitEndOfBlock();
    reportedLatency_ = unknownLatency;
    InitProcessing();
}

NProcessingSettings NAudioPlugin::GetProcessingSettings() const {
    const std::lock_guard guard(stateLock_);
    return settings_;
}

void NAudioPlugin::EditProcessingSettings(const std::function<void(NProcessingSettings&)>& change) {
    AwaitEndOfBlock();
    const Pause pause(*this);
    NProcessingSettings settings = settings_;
    change(settings);
    if (settings == settings_) return;
    UseProcessingSettings(settings);
    FollowProcessingSettings();
    OnStateEdited();
}

void NAudioPlugin::SetProcessingSettings(const NProcessingSettings& settings) {
    EditProcessingSettings([&](NProcessingSettings& own) { own = settings; });
}

void NAudioPlugin::UseProcessingSettings(NProcessingSettings settings) {
    settings.upsamplingFactor = std::clamp(settings.upsamplingFactor, 1, 16);
    constexpr int usualStep = 256;
    if (settings.interpolationStep < 1) settings.interpolationStep = usualStep;
    settings_ = settings;
}

NXMLItem NAudioPlugin::SaveState() {
    const std::lock_guard guard(stateLock_);
    NXMLItem state("settings");
    Store(NSaveTo(state));
    return state;
}

void NAudioPlugin::LoadState(NXMLItem state) {
    // With its parameters, but without the set-up that belongs to them, sound could be far too loud.
    std::unique_lock processing(processingLock_, std::defer_lock);
    if (NeedsSetup(state)) {
        AwaitEndOfBlock();
        processing.lock();
    }
    bool isOther = false;
    {
        const std::lock_guard guard(stateLock_);
        const NProcessingSettings previous = settings_;
        NLoadOrKeep(state, [this](const NXMLStoreContext& context) { Store(context); });
        ++stateCount_;
        isOther = settings_ != previous;
    }
    if (isOther) FollowProcessingSettings();
}

bool NAudioPlugin::NeedsSetup(NXMLItem& state) const {
    const NProcessingSettings present = GetProcessingSettings();
    NProcessingSettings next = present;
    StoreProcessingSettings(NLoadFrom(state), next);
    return next != present;
}

/** What begins right after a block is mostly done before the next one comes, so that no sound is missed. */
void NAudioPlugin::AwaitEndOfBlock() const {
    if (audioThread_.load() == std::this_thread::get_id()) return;  // some hosts do all on one thread
    const Clock::time_point next = nextBlockEnd_;
    while (nextBlockEnd_.load() == next && Clock::now() < next)
        std::this_thread::sleep_for(std::chrono::microseconds(100));
}

void NAudioPlugin::FollowProcessingSettings() {
    const Pause pause(*this);
    if (!processing_.TakeOver(settings_)) InitProcessing();
}

void NAudioPlugin::OnStateEdited() {
    hasNewState_ = true;
    deferredWork_.Request();
}

void NAudioPlugin::OnSettingsExchanged() {
    processing_.interpolator.Reset();
    needsFullRefresh_ = true;
    Effect().ResetMeters();
    FollowSettings();
    deferredWork_.Request();
}

void NAudioPlugin::ProcessBlock(const NAudioBlock& block) {
    if (!block.outputs || !block.outputs[0]) return;
    const NFloatEnvironment environment(NSubnormals::Zero);
    std::array<float, NAudioBlock::groupStride> samplesBefore{};
    const bool isProcessed = NGuard(false, [&] {
        const std::unique_lock processing(processingLock_, std::try_to_lock);
        if (!processing || !processing_.IsPrepared()) return false;
        const std::lock_guard plugin(pluginLock_);
        PrepareForProcessingOnce();
        processing_.isBypassed = isBypassed;
        processing_.auditionsDifference = auditionsDifference;
        if (processing_.IsStarting()) {
            missedSound_.Forget();
            seams_ = {};
        }
        missedSound_.CatchUp(processing_, transport);
        processing_.Process(block, transport);
        for (int channel = 0; channel < ChannelsPerGroup(); ++channel)
            samplesBefore[channel] = processing_.SampleBefore(channel);
        if (!hasPlayed_) hasPlayed_ = true;
        if (processing_.FollowLatency()) deferredWork_.Request();
        return true;
    });
    ExpectNextBlock(block.sampleCount);
    if (!isProcessed) missedSound_.Add(block, usedChannelCount_);
    if (!block.isReplacing) return;
    for (int channel = 0; channel < ChannelsPerGroup(); ++channel) {
        float* const output = block.outputs[channel];
        if (!output) continue;
        if (!isProcessed) std::fill_n(output, block.sampleCount, 0.0f);
        if (channel < usedChannelCount_)
            seams_[channel].Process(output, block.sampleCount, samplesBefore[channel]);
    }
}

/** Hosts may be late by as much as a block lasts. */
void NAudioPlugin::ExpectNextBlock(int sampleCount) {
    constexpr double longest = 0.1;
    const std::chrono::duration<double> patience(std::min(2 * sampleCount / hostSampleRate_, longest));
    nextBlockEnd_ = Clock::now() + std::chrono::duration_cast<Clock::duration>(patience);
    audioThread_ = std::this_thread::get_id();
}

void NAudioPlugin::FollowSettings() {
    const std::lock_guard guard(pluginLock_);
    processing_.FollowSettings();
}

int NAudioPlugin::GetHostTailSize() {
    constexpr int upSamplerTail = 16384;
    const std::lock_guard guard(pluginLock_);
    const int tail = Effect().GetTailSize(), factor = processing_.UpsamplingFactor();
    return tail < 0 || factor == 1 ? tail : tail / factor + upSamplerTail;
}

void NAudioPlugin::SwitchBypass(bool isOn) {
    isBypassed = isOn;
    if (NAudioPluginAdapter* host = hostAdapter_) host->SendBypassAutomation(isOn);
}

bool NAudioPlugin::ResizeEditor(int width, int height) {
    NAudioPluginAdapter* host = hostAdapter_;
    return host && host->ChangeEditorSize(width, height);
}

void NAudioPlugin::GenerateMIDIEvent(int sampleOffset, const std::array<std::uint8_t, 4>& message) {
    if (NAudioPluginAdapter* host = hostAdapter_) host->GenerateMIDIEvent(sampleOffset, message);
}

void NAudioPlugin::GenerateNote(int sampleOffset, int channel, int note, double velocity, bool isOn) {
    const auto byte = [](auto value) { return static_cast<std::uint8_t>(value); };
    GenerateMIDIEvent(sampleOffset,
                      {byte((isOn ? 0x90 : 0x80) | channel), byte(note), byte(velocity * 127), 1});
}

void NAudioPlugin::SetEditor(NPluginEditor* editor) {
    editor_ = editor;
    hasEditor_ = editor != nullptr;
    if (!editor) onDeferredWork_.ClearQueue();
    deferredWork_.Request();  // an editor that goes may leave some
}

void NAudioPlugin::PassOnDeferredWork() {
    if (hasEditor_) {
        onDeferredWork_.Post({});
    } else {
        DoDeferredWork(nullptr);
    }
}

void NAudioPlugin::DoDeferredWork(NPluginEditor* editor) {
    if (NAudioPluginAdapter* host = hostAdapter_) {
        host->DoDeferredWork();
        if (hasNewState_.exchange(false)) host->ReportNewState();
    }
    ApplySettingsInSilence();
    ReportLatency();
    if (editor) onRefresh_.Post({});
}

/** Each block applies them. Where none comes any more, nobody else does. */
void NAudioPlugin::ApplySettingsInSilence() {
    if (!Effect().NeedsToApplySettings()) return;
    if (hasPlayed_.exchange(false)) return deferredWork_.Request();
    const std::lock_guard guard(pluginLock_);
    Effect().ApplySettingsIfRequested();
    processing_.FollowSettings();
}

/** Once it has stopped changing, since hosts may interrupt the sound for it. */
void NAudioPlugin::ReportLatency() {
    const int latency = processing_.Latency();
    if (seenLatency_.exchange(latency) != latency) return deferredWork_.Request();
    NAudioPluginAdapter* adapter = hostAdapter_;
    const int before = reportedLatency_;
    if (!adapter || before == latency) return;
    reportedLatency_ = latency;  // the host may answer by a new start, which knows better
    if (!adapter->ReportLatency()) reportedLatency_ = before;
}
