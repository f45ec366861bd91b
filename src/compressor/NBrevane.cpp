#include "compressor/NBrevane.h"

#include <mutex>

#include "core/NFormatParser.h"
#include "core/NScopedLock.h"
#include "dsp/NForEachPiece.h"
#include "vector/FloatEnvironment.h"

std::int64_t NBrevaneAudioEffectPluginInterface(NPlugin* effect, NEffectOpcode opcode,
                                                NHostCallParams& arguments) {
    return NCallEffect<NBrevane>(effect, opcode, arguments);
}

// The parameters

static constexpr double infiniteRatio = 20;

static constexpr NUnit rmsUnit{
    [](double seconds) { return seconds <= 1e-5 ? NString("Peak") : NFormatTimeMS(seconds); },
    [](const NString& text) { return text.EqualsNoCase("Peak") ? 0 : NReadTimeMS(text); }};

static NString FormatRatio(double ratio) {
    return ratio == infiniteRatio ? NString("Infinity") : NFormatText("{0.2} : 1", ratio);
}
static double ReadRatio(const NString& text) {
    if (text.Find("inf") == 0) return infiniteRatio;
    double inverse = 0;
    const bool isExpansion = (NFormatParser("1 : {0}", text) >> inverse).Count() == 1;
    return isExpansion ? 2 - inverse : NReadNumber(text);
}
static constexpr NUnit ratioUnit{FormatRatio, ReadRatio};

enum DetectorMode { Default, SuperSmooth, SuperFast, PsychoAcoustic };
static constexpr NString modes[] = {"Default", "Super-smooth", "Super-fast", "Psycho-acoustic"};

static constexpr NParameterDescription table[] = {
    {.id = "Gain",
     .name = "Input gain",
     .minimum = -24,
     .maximum = 24,
     .unit = &NGainUnit,
     .isRandomizable = false,
     .columns = {0, 2, 2}},
    {.id = "GainOut",
     .name = "Output gain",
     .minimum = -24,
     .maximum = 24,
     .unit = &NGainUnit,
     .isRandomizable = false,
     .isOutputGain = true},
    {.id = "DryWet", .name = "Dry/wet", .defaultValue = 1, .unit = &NPercentUnit},
    {.type = NParameterType::Group, .id = "Dynamics", .name = "Dynamics", .columns = {1, 2, 2}},
    {.id = "Attack",
     .name = "Attack",
     .defaultValue = 0.01,
     .scale = NValueScale::Fourth,
     .unit = &NTimeMSUnit,
     .isHighlighted = true},
    {.id = "Release",
     .name = "Release",
     .minimum = 0.001,
     .maximum = 5,
     .defaultValue = 0.1,
     .scale = NValueScale::Fourth,
     .unit = &NTimeMSUnit,
     .isHighlighted = true},
    {.id = "RMSLength",
     .name = "RMS length",
     .maximum = 0.1,
     .defaultValue = 0.001,
     .scale = NValueScale::Square,
     .unit = &rmsUnit},
    {.type = NParameterType::Choice, .id = "Mode", .name = "Mode", .choices = modes},
    {.type = NParameterType::Group, .id = "Compressor", .name = "Compressor", .columns = {1, 2, 2}},
    {.id = "Threshold",
     .name = "Threshold",
     .minimum = 0.1,
     .defaultValue = std::numbers::sqrt2 / 2,
     .unit = &NVolumeSqrtUnit,
     .isHighlighted = true},
    {.id = "Ratio",
     .name = "Ratio",
     .minimum = 1,
     .maximum = infiniteRatio,
     .defaultValue = 2,
     .scale = NValueScale::Square,
     .unit = &ratioUnit,
     .isHighlighted = true},
    {.id = "Knee", .name = "Knee", .defaultValue = 0.25, .unit = &NPercentUnit},
    {.id = "Range",
     .name = "Range",
     .minimum = 1,
     .maximum = 96,
     .defaultValue = 96,
     .scale = NValueScale::Fourth,
     .unit = &NGainUnit},
};
static_assert(std::size(table) == NBrevane::ParameterCount);

template <std::size_t... index>
static std::array<NEffectParameter, sizeof...(index)> MakeParameters(std::index_sequence<index...>) {
    return {NEffectParameter(table[index])...};
}

NBrevane::NBrevane() : parameters_(MakeParameters(std::make_index_sequence<ParameterCount>())) {
    description_.parameters = parameters_;
}

// Sound

void NBrevane::SetChannelsAndSampleRate(int channelCount, double sampleRate) {
    const NScopedLock guard(Lock());
    channelCount_ = channelCount;
    sampleRate_ = sampleRate;
    processor_.SetFormat(channelCount, sampleRate);
    levelAnalysis_.Setup(sampleRate);
    if (meters_) meters_->SetFormat(channelCount, sampleRate);
}

std::vector<double> NBrevane::GetLevels() const {
    const NScopedLock guard(Lock());
    return processor_.GetLevels();
}

void NBrevane::SetLevels(const std::vector<double>& levels) {
    const NScopedLock guard(Lock());
    processor_.SetLevels(levels);
}

double NBrevane::TakeGainJump() {
    const NScopedLock guard(Lock());
    return processor_.TakeGainJump();
}

void NBrevane::ResetMeters() {
    const NScopedLock guard(Lock());
    if (meters_) meters_->ResetMaxima();
}

void NBrevane::ForgetTrack() {
    const std::lock_guard guard(levelAnalysis_.lock);
    levelAnalysis_.Reset();
}

std::optional<double> NBrevane::FindOutputGain() {
    const NScopedLock guard(Lock());
    return processor_.FindOutputGain(parameters_[DryWet].Get());
}

void NBrevane::TakeOverParameters(NDynamicsProcessor::Options& options) const {
    const int mode = parameters_[Mode].GetIndex();
    options.link = linksChannels ? 1 : 0;
    options.sideChain.isThreePhase = mode == SuperSmooth;
    options.sideChain.isPsychoAcoustic = mode == PsychoAcoustic;
}

void NBrevane::ApplySettings() {
    const NScopedLock guard(Lock());
    const auto value = [this](Parameter index) { return parameters_[index].Get(); };
    const bool isFast = parameters_[Mode].GetIndex() == SuperFast;
    TakeOverParameters(processor_.options);
    processor_.ApplySettings(
        {.attack = value(Attack),
         .release = value(Release),
         .rmsLength = value(RMSLength),
         .attackShape = isFast ? NFollowerShape::FastAdaptive : NFollowerShape::Linear,
         .releaseShape = isFast ? NFollowerShape::FastAdaptive : NFollowerShape::Logarithmic,
         .thresholdDb = 40 * std::log10(value(Threshold)),
         .ratio = value(Ratio) == infiniteRatio ? HUGE_VAL : value(Ratio),
         .knee = value(Knee),
         .rangeDb = value(Range),
         .inputGainDb = value(Gain),
         .outputGainDb = value(GainOut),
         .mix = value(DryWet),
         .looksAhead = looksAhead});
    latency_ = processor_.LookAheadDelay();
}

void NBrevane::Process(const NTransport&, const float* const* inputs, float* const* outputs,
                       int sampleCount) {
    const NScopedLock guard(Lock());
    const int analysedCount = std::min(channelCount_, NLoudnessAnalyzer::maxChannels);
    if (isMetered) levelAnalysis_.Process(inputs, analysedCount, sampleCount);
    processor_.comparesLoudness = meters_ && isMetered && hasAutomaticGain;
    processor_.Process(inputs, outputs, inputs, sampleCount);
    if (!meters_ || !isMetered) return;
    meters_->loudness.hearsMidAndSide = hearsMidAndSide;
    meters_->Feed(processor_, outputs, sampleCount);
}

void NBrevane::ProcessSilence(int sampleCount) {
    const NScopedLock guard(Lock());
    processor_.ProcessSilence(sampleCount);
    if (meters_) meters_->FeedSilence(processor_, sampleCount);
}

bool NBrevane::IsTailSilent() {
    const NScopedLock guard(Lock());
    return processor_.IsTailSilent();
}

// Settings

void NBrevane::ApplyAndNotifyHost() {
    ApplySettings();
    ResetMeters();
    AskHost(NHostRequest::SettingsChanged);
}

void NBrevane::CompressAutomatically(bool setsDetector) {
    std::vector<Parameter> changed;
    const auto set = [&](Parameter index, double value) {
        parameters_[index].Set(value);
        changed.push_back(index);
    };
    const auto compression = levelAnalysis_.FindCompression();
    {
        const NScopedLock guard(Lock());
        set(Gain, 0);
        if (setsDetector) {
            set(GainOut, 0);
            set(Attack, compression.attack);
            set(Release, compression.release);
            set(RMSLength, compression.rmsLength);
        }
        set(Threshold, std::pow(10, compression.thresholdDb / 40));
        set(Ratio, compression.ratio);
        RequestApplySettings();
    }
    for (const Parameter index : changed) AskHost(NHostRequest::ParameterChanged, index);
}

void NBrevane::EditLevelAnalysis(const std::function<void(NLoudnessDistributionProcessor::Record&)>& edit) {
    NLoudnessDistributionProcessor::Record record = levelAnalysis_.GetRecord();
    edit(record);
    SetLevelAnalysis(record);
    AskHost(NHostRequest::StateEdited);
}

void NBrevane::SetLevelAnalysis(const NLoudnessDistributionProcessor::Record& record) {
    const double sampleRate = sampleRate_;
    NLoudnessDistributionProcessor edited;
    edited.SetRecord(record);
    edited.Setup(sampleRate);  // takes long, and neither graphs nor states should wait for it

    const std::lock_guard guard(levelAnalysis_.lock);
    if (sampleRate != sampleRate_) edited.Setup(sampleRate_);
    levelAnalysis_.Exchange(edited);
}

void NBrevane::SerializeSettings(const NXMLStoreContext& context) {
    auto options = [this] {
        const std::lock_guard guard(savingLock_);
        return savedOptions_;
    }();
    TakeOverParameters(options);
    options.Store(context);
    int delay = latency_;
    context.Store("LookAheadDelay", delay);  // for other versions; here it follows from the attack
    auto levelAnalysis = levelAnalysis_.GetRecord();
    levelAnalysis.Store(context.In("LoudnessDistribution"));
    context.Store("LookAhead", looksAhead);
    if (context.isStoring) return;
    SetLevelAnalysis(levelAnalysis);

    linksChannels = options.link >= 0.5;
    const NScopedLock guard(Lock());
    std::swap(processor_.options, options);
    UpdateSideChain();
}

void NBrevane::UpdateSideChain() {
    const NScopedLock guard(Lock());
    processor_.UpdateSideChain();
    const std::lock_guard saving(savingLock_);
    savedOptions_ = processor_.options;
}

// The editor

void NBrevane::CreateEditorContents(void* parent) {
    CreateMeters();
    if (makeEditor) editor_ = makeEditor(*this, parent);
}

void NBrevane::CreateMeters() {
    const auto [channelCount, sampleRate] = [this] {
        const NScopedLock guard(Lock());
        return std::pair(channelCount_, sampleRate_.load());
    }();
    auto meters = std::make_unique<NCompressorMeters>();
    meters->SetFormat(channelCount, sampleRate);  // takes long, so sound must not wait for it

    const NScopedLock guard(Lock());
    const bool isPreparedAnew = channelCount != channelCount_ || sampleRate != sampleRate_;
    if (isPreparedAnew) meters->SetFormat(channelCount_, sampleRate_);
    meters_ = std::move(meters);
}

void NBrevane::DestroyEditorContents(void*) {
    editor_ = nullptr;
    std::unique_ptr<NCompressorMeters> unused;
    const NScopedLock guard(Lock());
    unused.swap(meters_);
}

void NBrevane::ProcessUpdate() {
    if (!editor_) return;
    LetMetersFallInPauses();
    editor_->Update();
}

/** Some hosts send nothing more once they have stopped, not even silence. */
void NBrevane::LetMetersFallInPauses() {
    constexpr int updatesPerSecond = 20, longestWait = updatesPerSecond / 2;
    if (meters_->wasFed.exchange(false)) updatesSinceSound_ = 0;
    if (++updatesSinceSound_ <= longestWait) return;
    const NFloatEnvironment environment(NSubnormals::Zero);
    NForEachPiece(static_cast<int>(sampleRate_ / updatesPerSecond), [this](int, int size) {
        const NScopedLock guard(Lock());  // for a moment only, since sound may come again
        meters_->FeedPause(size);
    });
}

void NBrevane::RefreshDisplay() {
    if (editor_) editor_->Refresh();
}
