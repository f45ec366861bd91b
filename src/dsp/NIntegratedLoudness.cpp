#include "dsp/NIntegratedLoudness.h"

#include <algorithm>
#include <numeric>
#include <span>

#include "dsp/NForEachPiece.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorReductions.h"

static constexpr std::size_t blocksPerHour = 36000;

void NIntegratedLoudness::Setup(double sampleRate, int channelCount) {
    constexpr int mostChannels = 8;
    channelCount_ = std::min(channelCount, mostChannels);
    weighting_.Setup(sampleRate, channelCount_);
    hopLength_ = std::max(1, static_cast<int>(sampleRate / 10));
    blocks_.resize(blocksPerHour);
    Reset();
}

void NIntegratedLoudness::Reset() {
    weighting_.Reset();
    position_ = hopCount_ = 0;
    hopEnergies_ = {};
    soundingPower_ = 0;
    soundingCount_ = 0;
    power_ = 0;
}

void NIntegratedLoudness::Feed(const float* const* channels, int count) {
    if (isRestarting_.exchange(false)) Reset();
    for (int start = 0, size; start < count; start += size) {
        size = std::min({count - start, hopLength_ - position_, NLongestPiece});
        FeedPiece(channels, start, size);
        position_ += size;
        if (position_ == hopLength_) EndHop();
    }
}

void NIntegratedLoudness::FeedPiece(const float* const* channels, int start, int count) {
    constexpr float loudest = 1000;  // +60 dB: one broken sample would outweigh all that follows
    for (int c = 0; c < channelCount_; ++c)
        if (!(NMaxAbsFloats(channels[c] + start, count) < loudest)) return;

    const auto weighted = weighting_.Process(std::span(channels, channelCount_), start, count);
    for (std::size_t c = 0; c < weighted.size(); ++c) {
        float energy = 0;
        NVectorDotProductFloat(&energy, weighted[c].data(), weighted[c].data(), count);
        hopEnergies_.back() += energy * NLoudnessWeight(c);
    }
}

void NIntegratedLoudness::EndHop() {
    position_ = 0;
    ++hopCount_;
    const double energy = std::accumulate(hopEnergies_.begin(), hopEnergies_.end(), 0.0);
    if (hopCount_ >= std::ssize(hopEnergies_)) AddBlock(energy / (hopEnergies_.size() * hopLength_));
    std::shift_left(hopEnergies_.begin(), hopEnergies_.end(), 1);
    hopEnergies_.back() = 0;
}

void NIntegratedLoudness::AddBlock(double power) {
    constexpr double pause = 1.1724653045822964e-7;    // -70 LUFS
    constexpr double quietPart = 0.15848931924611134;  // 8 dB below the mean
    if (!(power > pause)) return;

    blocks_[soundingCount_++ % blocksPerHour] = power;
    soundingPower_ += power;
    const double gate = soundingPower_ / soundingCount_ * quietPart;
    double sum = 0;
    int count = 0;
    for (const double block : std::span(blocks_).first(std::min(soundingCount_, blocksPerHour))) {
        const bool counts = block > gate;
        sum += counts ? block : 0;
        count += counts;
    }
    power_ = count > 0 ? sum / count : 0;  // the loud blocks that raised the gate may be longer ago
}
