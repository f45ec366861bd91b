#include "compressor/NDynamicsProcessor.h"

#include "vector/FloatEnvironment.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorArrays.h"
#include "vector/VectorMath.h"
#include "vector/VectorReductions.h"

// In seconds
static constexpr double longestRMS = 0.1, longestLookAhead = 0.01;
static constexpr double glideTime = 0.003, fadeTime = 0.005;

static double FromDb(double db) { return std::pow(10, db / 20); }

void NDynamicsProcessor::SetFormat(int channelCount, double sampleRate) {
    sampleRate_ = sampleRate;
    channels_ = std::vector<Channel>(channelCount);
    history_.Setup(sampleRate);
    isGainFollowed_ = false;
    gainJump_ = 1;
    for (Channel& channel : channels_) {
        channel.detector.window.Reserve(static_cast<int>(longestRMS * sampleRate) + 1);
        channel.lookAhead.Setup(static_cast<int>(longestLookAhead * sampleRate) + 1, fadeTime * sampleRate);
        channel.lookAhead.SetLength(lookAheadDelay_);
        channel.keyDelay = channel.lookAhead;
        channel.listening.SetLength(fadeTime * sampleRate);
    }
    curvePoints_.points.reserve(4);
    static constexpr Piece silence = {};
    silentKeys_.assign(channelCount, silence.data());
    comparison_.Setup(sampleRate, channelCount);
    glideFading_ = static_cast<float>(std::exp(-1 / (glideTime * sampleRate)));
    UpdateSideChain();
}

void NDynamicsProcessor::UpdateSideChain() {
    options.sideChain.Update(sampleRate_);
    comparison_.BeginAnew();
}

std::vector<double> NDynamicsProcessor::GetLevels() const {
    std::vector<double> levels;
    for (const Channel& channel : channels_) levels.push_back(channel.detector.GetLevel());
    return levels;
}

/** Channels that are new go on from the last one. What broken sound has left does not mute them for long. */
void NDynamicsProcessor::SetLevels(const std::vector<double>& levels) {
    constexpr double loudest = 64;  // +36 dB, which music does not exceed with all the input gain there is
    if (levels.empty()) return;
    for (std::size_t i = 0; i < channels_.size(); ++i) {
        const double level = levels[std::min(i, levels.size() - 1)];
        if (std::isfinite(level)) channels_[i].detector.SetLevel(std::min(level, loudest));
    }
}

void NDynamicsProcessor::ApplySettings(const Settings& settings) {
    if (sampleRate_ <= 0) return;
    RestartComparison(settings);
    const double powerBefore = isGainFollowed_ ? GetRecentPower() : 0;
    detector_.Setup({.sampleRate = sampleRate_,
                     .attack = settings.attack,
                     .release = settings.release,
                     .attackShape = settings.attackShape,
                     .releaseShape = settings.releaseShape,
                     .rmsLength = settings.rmsLength,
                     .isTrueRMS = options.isTrueRMS});
    if (settings.curve) {
        curve_ = *settings.curve;
        kneeStart_ = -HUGE_VALF;
    } else {
        SetCurve(settings);
    }
    meterCurve_ = settings.meterCurve ? *settings.meterCurve : curve_;

    SetInputGain(FromDb(settings.inputGainDb));
    wet_ = static_cast<float>(inputGain_ * FromDb(settings.outputGainDb) * settings.mix);
    dry_ = static_cast<float>(1 - settings.mix);

    constexpr double rounding = 1e-6;  // times may come from floats
    const double lookAhead = settings.looksAhead ? std::min(settings.attack, longestLookAhead) : 0;
    lookAheadDelay_ = static_cast<int>(lookAhead * sampleRate_ + rounding);
    for (Channel& channel : channels_) {
        channel.lookAhead.SetLength(lookAheadDelay_);
        channel.keyDelay.SetLength(lookAheadDelay_);
    }

    const bool wasLinked = IsLinked();
    link_ = options.link;
    if (wasLinked && !IsLinked()) ShareDetector();
    for (std::size_t i = 0; i < channels_.size(); ++i) GlideFromLastGain(channels_[i], DetectorOf(i).level);
    if (powerBefore > 0) gainJump_ *= std::sqrt(GetRecentPower() / powerBefore);
    if (playsKey_ || IsKeyWanted()) gainJump_ = 0;
}

/** Unless nothing but the output gain or the mix has changed, which the comparison leaves out. */
void NDynamicsProcessor::RestartComparison(const Settings& settings) {
    Settings before = std::exchange(settings_, settings);
    const bool isMixedAnew = before.outputGainDb != settings.outputGainDb || before.mix != settings.mix;
    before.outputGainDb = settings.outputGainDb;
    before.mix = settings.mix;
    if (!isMixedAnew || before != settings) comparison_.BeginAnew();
}

/** How strong the latest sound would come out with these settings. */
double NDynamicsProcessor::GetRecentPower() {
    return history_.GetPower([this](double level) { return GetGain(level); });
}

double NDynamicsProcessor::TakeGainJump() {
    isGainFollowed_ = true;
    const double jump = std::exchange(gainJump_, 1);
    if (jump == 0 || jump == 1) return jump;
    for (Channel& channel : channels_) {
        const float next = channel.gain - channel.glide;
        channel.glide = static_cast<float>(channel.gain * jump) - next;
    }
    return jump;
}

/** The detectors hear the sound behind this gain, so what they have heard moves along. */
void NDynamicsProcessor::SetInputGain(double gain) {
    const double change = gain / std::exchange(inputGain_, gain);
    if (change == 1) return;
    for (Channel& channel : channels_) {
        channel.detector.Scale(change);
        channel.level += static_cast<float>(std::log(change));
    }
    history_.MoveLevels(static_cast<float>(std::log(change)));
}

/** Channels that were linked go on from the level that they had in common. */
void NDynamicsProcessor::ShareDetector() {
    for (std::size_t i = 1; i < channels_.size(); ++i) {
        channels_[i].detector = channels_.front().detector;
        channels_[i].level = channels_.front().level;
    }
}

void NDynamicsProcessor::GlideFromLastGain(Channel& channel, double level) {
    if (channel.hasPlayed) channel.glide = channel.gain - static_cast<float>(GetGain(level));
}

void NDynamicsProcessor::SetCurve(const Settings& settings) {
    constexpr double silence = -600, top = 20, toLogarithm = std::numbers::ln10 / 20;
    curvePoints_.points.clear();
    const auto add = [this](double inputDb, double outputDb, double knee) {
        curvePoints_.points.push_back(
            {.x = inputDb * toLogarithm, .y = outputDb * toLogarithm, .smoothX1 = knee});
    };

    const double threshold = settings.thresholdDb, end = std::min(threshold + settings.rangeDb, top);
    const double outputAtEnd = threshold + (end - threshold) / settings.ratio;
    add(silence, silence, 0);
    add(threshold, threshold, settings.knee);
    if (end < top) add(end, outputAtEnd, settings.knee);
    add(top, outputAtEnd + top - end, 0);
    curve_.Prepare(curvePoints_);
    const double room = NEnvelope::GetCornerRoom(curvePoints_.points, 1).first;
    kneeStart_ = static_cast<float>(threshold * toLogarithm - settings.knee * room);
}

void NDynamicsProcessor::Process(const float* const* inputs, float* const* outputs,
                                 const float* const* sideChainInputs, int count) {
    for (Channel& channel : channels_) channel.highestLevel = silentLevel;
    NForEachPiece(count, [&](int start, int size) {
        Detect(options.usesSideChainInputs ? sideChainInputs : inputs, start, size);
        for (std::size_t i = 0; i < channels_.size(); ++i) {
            Channel& channel = channels_[i];
            float* output = outputs[i] + start;
            channel.lookAhead.Process(output, inputs[i] + start, size);
            const Piece& gains = DetectorOf(i).gains;
            if (comparesLoudness)
                comparison_.Add(static_cast<int>(i), output, gains.data(), inputGain_, size);
            if (playsSolo_) PlayKey(channel, output, size);  // which is as loud then as it is in the output
            ApplyGains(channel, gains, output, size);
            if (!playsSolo_) PlayKey(channel, output, size);
        }
    });
    gainJump_ = 1;
}

bool NDynamicsProcessor::IsKeyWanted() const {
    return options.sideChain.IsSolo() || (options.playsSideChain && options.sideChain.isEnabled);
}

void NDynamicsProcessor::PlayKey(Channel& channel, float* output, int count) const {
    if (playsKey_ || !channel.listening.IsAt(false))
        channel.listening.Process(playsKey_, output, output, channel.heard.data(), count);
}

/** Listens to the keys, and finds the gains that they ask for. */
void NDynamicsProcessor::Detect(const float* const* keys, int start, int count) {
    constexpr float highestPower = 1e10f;  // +100 dB, which an equalizer may exceed
    const NSideChainFilter& sideChain = options.sideChain;
    const bool isFiltered = sideChain.ChangesSound() || options.playsSideChain;
    playsKey_ = IsKeyWanted();
    if (playsKey_) playsSolo_ = sideChain.IsSolo();
    Piece sum;
    std::fill_n(sum.data(), count, 0.0f);
    for (Channel& channel : channels_) {
        const float *const source = *keys++ + start, *key = source;
        channel.sideChain.FollowSwitches(sideChain);
        if (isFiltered) {
            sideChain.Process(channel.sideChain, channel.key.data(), key, count);
            key = channel.key.data();
        }
        KeepKey(channel, source, key, count);
        float* const powers = channel.gains.data();
        const auto toPower = [=](float x) { return std::max(0.0f, std::min(x * x, highestPower)); };
        simd::ComputeEach(powers, count, toPower, key);  // 0 for NaN
        BridgeSilence(channel, source, count);
        NVectorAddFloatInPlace(sum.data(), powers, count);
    }

    const auto inputPower = static_cast<float>(inputGain_ * inputGain_);
    const float ofOwn = static_cast<float>(1 - link_) * inputPower;
    const float ofAll = static_cast<float>(link_ / channels_.size()) * inputPower;
    for (int i = 0; i < DetectorCount(); ++i) {
        float* const powers = channels_[i].gains.data();
        NMixFloats(powers, powers, sum.data(), count, ofOwn, ofAll);
        ComputeGains(channels_[i], count);
    }
    if (isGainFollowed_) history_.Add(NSumFloats(sum.data(), count), channels_[0].level, count);
}

/** An equalizer may raise it by a hundred decibels, which neither ears nor loudspeakers would stand. */
void NDynamicsProcessor::KeepKey(Channel& channel, const float* source, const float* key, int count) {
    constexpr float loudest = 4;  // +12 dB
    if (!playsKey_ && channel.listening.IsAt(false)) return;
    float* const heard = channel.heard.data();
    NEqualizer::State& state = channel.sideChain.equalizer;
    if (channel.listening.IsAt(false)) std::ranges::for_each(state.solo, &NVectorFilterState::Forget);
    if (playsSolo_)
        options.sideChain.equalizer.ProcessSolo(state, heard, source, count);
    else
        std::copy_n(key, count, heard);
    NClampFloats(heard, count, -loudest, loudest);
}

/** In silence, the detector hears what the look-ahead still plays, or the end of each sound would swell. */
void NDynamicsProcessor::BridgeSilence(Channel& channel, const float* source, int count) const {
    constexpr double loudestSilence = 1e-4;     // -80 dB, with room for the noise of 16 bits
    constexpr double shortestSilence = 0.0002;  // in seconds; music crosses zero, too
    if (lookAheadDelay_ == 0) return channel.keyDelay.Forget();

    float* const powers = channel.gains.data();
    Piece playing;
    channel.keyDelay.Process(playing.data(), powers, count);
    const double gain = std::min(inputGain_, 1.0);  // noise that is raised is still noise
    const auto silent = static_cast<float>(loudestSilence / gain);
    const auto isSilent = [silent](float x) { return std::abs(x) < silent; };
    if (std::count_if(source, source + count, isSilent) == 0) {  // mostly; a search would take longer
        channel.silence = 0;
        return;
    }
    const int shortest = static_cast<int>(shortestSilence * sampleRate_) + 1;
    for (int i = 0; i < count; ++i) {
        channel.silence = isSilent(source[i]) ? std::min(channel.silence + 1, shortest) : 0;
        if (channel.silence == shortest) powers[i] = std::max(powers[i], playing[i]);
    }
}

/** The gains take the place of the powers. */
void NDynamicsProcessor::ComputeGains(Channel& channel, int count) {
    const NFloatEnvironment environment;  // else each vector function changes it and back
    float* const gains = channel.gains.data();
    detector_.Process(channel.detector, gains, count, NLevelScale::Logarithm);
    float highest;
    NVectorMaxFloat(&highest, gains, count);
    channel.highestLevel = std::max(channel.highestLevel, highest);
    channel.level = gains[count - 1];
    if (highest <= kneeStart_) {
        std::fill_n(gains, count, 1.0f);
        return;
    }

    Piece levels;
    std::copy_n(gains, count, levels.data());
    curve_.Map(gains, count);
    for (int i = 0; i < count; ++i) gains[i] -= levels[i];
    NVectorExpFloat(gains, gains, count);
}

void NDynamicsProcessor::ApplyGains(Channel& channel, const Piece& gains, float* sound, int count) const {
    const auto mix = [wet = wet_, dry = dry_](float gain) { return wet * gain + dry; };
    channel.hasPlayed = true;
    if (channel.glide == 0) {
        const auto apply = [=](float x, float gain) { return x * mix(gain); };
        simd::ComputeEach(sound, count, apply, sound, gains.data());
        channel.gain = mix(gains[count - 1]);
        return;
    }
    for (int i = 0; i < count; ++i) {
        channel.gain = std::max(mix(gains[i]) + channel.glide, 0.0f);
        sound[i] *= channel.gain;
        channel.glide *= glideFading_;
        if (std::abs(channel.glide) < 1e-7f) channel.glide = 0;
    }
}

std::optional<double> NDynamicsProcessor::FindOutputGain(double mix) const {
    const std::optional<double> gain = comparison_.FindGain(1 - mix);
    if (!gain) return {};
    return 20 * std::log10(*gain);
}

void NDynamicsProcessor::ProcessSilence(int count) {
    for (Channel& channel : channels_) channel.highestLevel = silentLevel;
    NForEachPiece(count, [this](int, int size) { Detect(silentKeys_.data(), 0, size); });
}

bool NDynamicsProcessor::IsTailSilent() const {
    constexpr float audible = 1e-8f;
    return std::ranges::all_of(channels_,
                               [](const Channel& channel) { return channel.lookAhead.GetPeak() < audible; });
}

double NDynamicsProcessor::GetGain(double level) {
    return wet_ * std::exp(curve_.GetValue(level) - level) + dry_;
}

double NDynamicsProcessor::GetMeterGain(int channel) {
    constexpr double silence = -23;  // which has no gain, whatever the curve
    const double level = DetectorOf(channel).highestLevel, mix = 1 - dry_;
    if (level <= silence) return 1;
    return mix * std::exp(meterCurve_.GetValue(level) - level) + dry_;
}

void NDynamicsProcessor::Options::Store(const NXMLStoreContext& context) {
    context.Store("LinkChannels", link);
    link = std::clamp(link, 0.0, 1.0);
    context.Store("SideChainPlay", playsSideChain);
    context.Store("SideChainSecondaryChannel", usesSideChainInputs);
    context.Store("TrueRMS", isTrueRMS);
    sideChain.Store(context);
}
