#include "plugin/NMissedSound.h"

#include <algorithm>

NMissedSound::NMissedSound(int groupCount, int groupSize)
    : groupSize_(groupSize),
      channels_(groupCount * groupSize),
      inputs_(groupCount * NAudioBlock::groupStride) {
    for (Channel& channel : channels_) channel.memory.SetLength(most);
}

void NMissedSound::Add(const NAudioBlock& block, int usedChannelCount) {
    for (int i = 0; i < std::ssize(channels_); ++i) {
        const int inGroup = i % groupSize_, input = i / groupSize_ * NAudioBlock::groupStride + inGroup;
        const float* const source = inGroup < usedChannelCount ? block.inputs[input] : nullptr;
        inputs_[input] = source ? channels_[i].sound.data() : nullptr;
        if (source) channels_[i].memory.Write(source, block.sampleCount);
    }
    count_ = std::min(count_ + block.sampleCount, most);
}

void NMissedSound::CatchUp(NBlockProcessing& processing, const NTransport& transport) {
    const int count = std::exchange(count_, 0);
    if (count == 0) return;
    for (Channel& channel : channels_) channel.memory.Read(channel.sound.data(), count, count);
    const std::array<float*, NAudioBlock::groupStride> noOutputs{};
    processing.Process({inputs_.data(), noOutputs.data(), count}, transport);
}
