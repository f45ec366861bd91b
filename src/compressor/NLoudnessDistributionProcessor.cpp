#include "compressor/NLoudnessDistributionProcessor.h"

#include <mutex>

#include "core/NException.h"
#include "core/NTranslate.h"

NLoudnessDistributionProcessor::NLoudnessDistributionProcessor() {
    double attack = 0.001;
    for (NLoudnessDistribution& analysis : analyses) {
        NLoudnessSettings& settings = analysis.Settings();
        settings.type = NLoudnessSourceType::Follower;
        settings.attack = attack;
        settings.release = 10 * attack;
        attack *= 10;
    }
}

void NLoudnessDistributionProcessor::Setup(double sampleRate) {
    const std::lock_guard guard(lock);
    for (NLoudnessDistribution& analysis : analyses) analysis.Setup(sampleRate);
}

void NLoudnessDistributionProcessor::Process(const float* const* channels, int channelCount, int count) {
    const std::unique_lock guard(lock, std::try_to_lock);
    if (!guard || !isEnabled) return;
    for (NLoudnessDistribution& analysis : analyses) analysis.Process(channels, channelCount, count);
}

void NLoudnessDistributionProcessor::Reset() {
    for (NLoudnessDistribution& analysis : analyses) analysis.Reset();
}

NLoudnessDistributionProcessor::Compression NLoudnessDistributionProcessor::FindCompression() {
    const std::lock_guard guard(lock);
    NLoudnessDistribution& analysis = analyses[primary];
    const auto range = analysis.ComputeCurve(rangeHeight).range;
    if (!range)
        throw NException(
            NTranslate("This function needs an analysis. Enable it and play your recording first."));

    Compression compression;
    compression.thresholdDb = range->low;
    compression.ratio = (range->high - range->low) / std::max(1.0, requestedRangeDb);

    const NLoudnessSettings& settings = analysis.Settings();
    const bool isFollower = settings.type == NLoudnessSourceType::Follower;
    const bool isPeak = settings.type == NLoudnessSourceType::Peak;
    if (isFollower) {
        compression.attack = settings.attack;
        compression.release = settings.release;
        compression.rmsLength = settings.rmsLength;
    } else if (!isPeak) {
        compression.attack = compression.release = 0.001;
        const bool isWeighted = settings.type == NLoudnessSourceType::Loudness;
        compression.rmsLength = isWeighted ? settings.loudnessWindow : settings.rmsWindow;
    }
    return compression;
}

NLoudnessDistributionProcessor::Record NLoudnessDistributionProcessor::GetRecord() const {
    const std::lock_guard guard(lock);
    Record record{isEnabled, primary, {}};
    std::ranges::transform(analyses, record.analyses.begin(), &NLoudnessDistribution::GetRecord);
    return record;
}

void NLoudnessDistributionProcessor::SetRecord(const Record& record) {
    isEnabled = record.isEnabled;
    primary = record.primary;
    for (std::size_t i = 0; i < analyses.size(); ++i) analyses[i].SetRecord(record.analyses[i]);
}

void NLoudnessDistributionProcessor::Exchange(NLoudnessDistributionProcessor& other) {
    isEnabled = other.isEnabled;
    primary = other.primary;
    for (std::size_t i = 0; i < analyses.size(); ++i) analyses[i].Exchange(other.analyses[i]);
}

void NLoudnessDistributionProcessor::Record::Switch(bool isOn) {
    isEnabled = isOn;
    if (!isOn) return;
    for (NLoudnessDistribution::Record& analysis : analyses) {
        analysis.counts = {};
        analysis.power = 0;
    }
}

void NLoudnessDistributionProcessor::Record::Store(const NXMLStoreContext& context) {
    context.Store("Enabled", isEnabled);
    int index = primary;
    context.Store("PrimaryGraph", index);
    if (index >= 0 && index < static_cast<int>(analyses.size())) primary = index;
    for (std::size_t i = 0; i < analyses.size(); ++i)
        analyses[i].Store(context.In("Graph" + NString::FromUnsigned(i)));
}
