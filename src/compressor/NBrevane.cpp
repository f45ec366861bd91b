#include "compressor/NBrevane.h"

#include "core/NFormatParser.h"
#include "core/NScopedLock.h"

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
    if (text.EqualsNoCase("Infinity")) return infiniteRatio;
    double inverse = 0;
    const bool isExpansion = (NFormatParser("1 : {0}", text) >> inverse).Count() == 1;
    return isExpansion ? 2 - inverse : NReadNumber(text);
}
static constexpr NUnit ratioUnit{FormatRatio, ReadRatio};

enum DetectorMode { Default, SuperSmooth, SuperFast, PsychoAcoustic };
static constexpr NString modes[] = {"Default", "Super-smooth", "Super-fast", "Psycho-acoustic"};

static constexpr NParameterDescription table[NBrevane::ParameterCount] = {
    {.id = "Gain",
     .name = "Input gain",
     .help =
         "<name>Input gain</name> defines gain applied on the incoming signal. If you set ratio to 1:1 and "
         "custom shape is disabled, then the plug-in works simply as a fast gain processor.",
     .minimum = -24,
     .maximum = 24,
     .unit = &NGainUnit,
     .isRandomizable = false,
     .columns = {0, 2, 2}},
    {.id = "GainOut",
     .name = "Output gain",
     .help =
         "<name>Output gain</name> defines gain applied on the output signal. If you set ratio to 1:1 and "
         "custom shape is disabled, then the plug-in works simply as a fast gain processor.",
     .minimum = -24,
     .maximum = 24,
     .unit = &NGainUnit,
     .isRandomizable = false,
     .isOutputGain = true},
    {.id = "DryWet",
     .name = "Dry/wet",
     .help = "<name>Dry/wet</name> defines ratio between dry and wet signals. 100% means fully processed, 0% "
             "means no processing at all.",
     .defaultValue = 1,
     .unit = &NPercentUnit},
    {.type = NParameterType::Group,
     .id = "Dynamics",
     .name = "Dynamics",
     .help = "<name>Dynamics panel</name> contains parameters of the level detector.",
     .columns = {1, 2, 2}},
    {.id = "Attack",
     .name = "Attack",
     .help =
         "<name>Attack</name> defines how quickly can the processor increase the measured input level. "
         "<p>When using as a compressor, attack controls how quickly can the plugin start compressing. As a "
         "result, too small attack time will compress even beginning transient thus removing punch from a "
         "snare drum for example. Too high attack on the other hand will avoid even reaching the threshold, "
         "so the compressor may not do anything.<p>When used as a limiter, attack becomes a very sensitive "
         "control defining how much is the signal limited and how much saturated/clipped. If the attack is "
         "very low, the limiter catches most peaks itself and reduces them. That provides lower distortion, "
         "but can cause pumping. On the other hand higher attack (even above 1ms) may let most peaks through "
         "the limiter to the clipper or saturator, which causes more distortion but less pumping.",
     .defaultValue = 0.01,
     .scale = NValueScale::Fourth,
     .unit = &NTimeMSUnit,
     .isHighlighted = true},
    {.id = "Release",
     .name = "Release",
     .help =
         "<name>Release</name> defines how quickly can the processor decrease the measured input level. "
         "<p>When used as compressor, release time defines how quickly can the compressor stop working. If "
         "the release is high, then after every peak, which drives the compressor above the threshold, it "
         "stays above it and compresses the audio a lot. As a result this attenuates sustain. Very low "
         "values usually cause distortions as the measured level is jumping quickly giving very nonuniform "
         "changes in level.<p>When used as limiter, the release time should be low enough, say about 10ms. "
         "With higher values the limiter may start pumping, because every peak makes it start compressing "
         "the audio, but the release time leaves the measured level above the threshold for too long. In an "
         "extreme case with very low attack and very high threshold the measured level may stay virtually "
         "constant causing the limiter to perform just a simple gain.",
     .minimum = 0.001,
     .maximum = 5,
     .defaultValue = 0.1,
     .scale = NValueScale::Fourth,
     .unit = &NTimeMSUnit,
     .isHighlighted = true},
    {.id = "RMSLength",
     .name = "RMS length",
     .help =
         "<name>RMS length</name> defines time to reach approximately 36% of original volume intensity when "
         "receiving silence. Therefore increasing this value provides slower response. Conversely, setting "
         "this value to minimal value makes it a peak compressor.",
     .maximum = 0.1,
     .defaultValue = 0.001,
     .scale = NValueScale::Square,
     .unit = &rmsUnit},
    {.type = NParameterType::Choice,
     .id = "Mode",
     .name = "Mode",
     .help =
         "<name>Mode</name> controls some more advanced settings, which are available as a few predefined "
         "modes for simplicity. <value>Default mode</value> disables any advanced processing. "
         "<value>Super-smooth mode</value> enables spectral smoothing which may significantly reduce "
         "distortion especially for very low attack values. <value>Super-fast mode</value> activates very "
         "fast attack/release shapes, hence it reduces pumping effect at the cost of higher distortion. "
         "<value>Psycho-acoustic mode</value> enables prefiltering, which makes the compressor react to "
         "signal which resembles the way we hear it. Therefore this more or less makes it compress the "
         "signal based on its loudness.",
     .choices = modes},
    {.type = NParameterType::Group,
     .id = "Compressor",
     .name = "Compressor",
     .help = "<name>Compressor panel</name> contains compression parameters.",
     .columns = {1, 2, 2}},
    {.id = "Threshold",
     .name = "Threshold",
     .help = "<name>Threshold</name> determines minimal signal level, when the effect is applied.",
     .minimum = 0.1,
     .defaultValue = std::numbers::sqrt2 / 2,
     .unit = &NVolumeSqrtUnit,
     .isHighlighted = true},
    {.id = "Ratio",
     .name = "Ratio",
     .help = "<name>Ratio</name> defines compression ratio of input signal above threshold.",
     .minimum = 1,
     .maximum = infiniteRatio,
     .defaultValue = 2,
     .scale = NValueScale::Square,
     .unit = &ratioUnit,
     .isHighlighted = true},
    {.id = "Knee",
     .name = "Knee",
     .help = "<name>Knee</name> defines size of the knee.",
     .defaultValue = 0.25,
     .unit = &NPercentUnit},
    {.id = "Range",
     .name = "Range",
     .help = "<name>Range</name> defines size of the interval above the threshold after which the original "
             "signal ratio is restored.",
     .minimum = 1,
     .maximum = 96,
     .defaultValue = 96,
     .scale = NValueScale::Fourth,
     .unit = &NGainUnit},
};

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

void NBrevane::ApplySettings() {
    const NScopedLock guard(Lock());
    const auto value = [this](Parameter index) { return parameters_[index].Get(); };

    const int mode = parameters_[Mode].GetIndex();
    const bool isFast = mode == SuperFast;
    NDynamicsProcessor::Options& options = processor_.options;
    options.link = linksChannels ? 1 : 0;
    options.sideChain.isThreePhase = mode == SuperSmooth;
    options.sideChain.isPsychoAcoustic = mode == PsychoAcoustic;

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
    if (meters_) meters_->ResetMaxima();
}

void NBrevane::Process(const NTransport&, const float* const* inputs, float* const* outputs,
                       int sampleCount) {
    const NScopedLock guard(Lock());
    levelAnalysis_.Process(inputs, std::min(channelCount_, NLoudnessAnalyzer::maxChannels), sampleCount);
    processor_.Process(inputs, outputs, inputs, sampleCount);
    if (meters_) meters_->Feed(processor_, outputs, sampleCount);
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

void NBrevane::Edit(Parameter index, double value) {
    parameters_[index].Set(value);
    ApplySettings();
    AskHost(NHostRequest::ParameterChanged, index);
}

void NBrevane::ApplyAndNotifyHost() {
    ApplySettings();
    AskHost(NHostRequest::SettingsChanged);
}

void NBrevane::CompressAutomatically(bool setsDetector) {
    std::vector<Parameter> changed;
    const auto set = [&](Parameter index, double value) {
        parameters_[index].Set(value);
        changed.push_back(index);
    };
    {
        const NScopedLock guard(Lock());
        const auto compression = levelAnalysis_.FindCompression();
        set(Gain, 0);
        if (setsDetector) {
            set(GainOut, 0);
            set(Attack, compression.attack);
            set(Release, compression.release);
            set(RMSLength, compression.rmsLength);
        }
        set(Threshold, std::pow(10, compression.thresholdDb / 40));
        set(Ratio, compression.ratio);
        ApplySettings();
    }
    for (const Parameter index : changed) AskHost(NHostRequest::ParameterChanged, index);
}

void NBrevane::SerializeSettings(const NXMLStoreContext& context) {
    auto [options, delay, levelAnalysis] = [this] {
        const NScopedLock guard(Lock());
        return std::tuple(processor_.options, processor_.LookAheadDelay(), levelAnalysis_.GetRecord());
    }();
    options.Store(context);
    context.Store("LookAheadDelay", delay);  // for other versions; here it follows from the attack
    levelAnalysis.Store({context.isStoring, context.item.GetOrAddSubItem("LoudnessDistribution")});
    context.Store("LookAhead", looksAhead);
    if (context.isStoring) return;

    const NScopedLock guard(Lock());
    std::swap(processor_.options, options);
    processor_.UpdateSideChain();
    linksChannels = processor_.options.link >= 0.5;
    levelAnalysis_.SetRecord(levelAnalysis);
    levelAnalysis_.Setup(sampleRate_);
}

// The editor

void NBrevane::CreateEditorContents(void* parent) {
    while (!meters_) MakeMeters();
    if (makeEditor) editor_ = makeEditor(*this, parent);
}

/** Sound does not wait while they are built. Makes none if the format changes meanwhile. */
void NBrevane::MakeMeters() {
    const auto getFormat = [this] {
        const NScopedLock guard(Lock());
        return std::pair(channelCount_, sampleRate_);
    };
    const auto format = getFormat();
    auto meters = std::make_unique<NCompressorMeters>();
    meters->SetFormat(format.first, format.second);
    const NScopedLock guard(Lock());
    if (getFormat() == format) meters_ = std::move(meters);
}

void NBrevane::DestroyEditorContents(void*) {
    editor_ = nullptr;
    std::unique_ptr<NCompressorMeters> unused;
    const NScopedLock guard(Lock());
    unused.swap(meters_);
}

void NBrevane::ProcessUpdate() {
    if (editor_) editor_->Update();
}

void NBrevane::RefreshDisplay() {
    if (editor_) editor_->Refresh();
}
