#include "tools/host/Vst2Plugin.h"

#include <algorithm>
#include <charconv>

using enum Vst2::EffectOpcode;

static std::intptr_t Answer(Vst2::AEffect*, Vst2::HostOpcode opcode, std::int32_t, std::intptr_t, void*,
                            float) {
    constexpr int protocolVersion = 2400;
    return opcode == Vst2::HostOpcode::GetVersion ? protocolVersion : 0;
}

Vst2Plugin::Vst2Plugin(const std::string& path, double sampleRate, int blockSize)
    : library_(path), unused_(blockSize) {
    effect_ = library_.Find<Vst2::AEffect*(Vst2::HostCallback)>("VSTPluginMain", "main")(Answer);
    if (!effect_) throw std::runtime_error("There is no plug-in in " + path + ".");
    inputs_.resize(effect_->numInputs, unused_.data());
    outputs_.resize(effect_->numOutputs, unused_.data());
    Ask(Open);
    Ask(SetSampleRate, 0, 0, nullptr, static_cast<float>(sampleRate));
    Ask(SetBlockSize, 0, blockSize);
    Ask(SetActive, 0, 1);
}

Vst2Plugin::~Vst2Plugin() {
    Ask(SetActive, 0, 0);
    Ask(Close);
}

std::string Vst2Plugin::GetText(Vst2::EffectOpcode opcode, int index) {
    char text[256] = {};
    Ask(opcode, index, 0, text);
    return text;
}

void Vst2Plugin::SetParameterText(int index, const std::string& text) {
    double position = 0;
    const char* const textEnd = text.data() + text.size();
    const auto [end, error] = std::from_chars(text.data(), textEnd, position);
    const bool isPosition = error == std::errc() && end == textEnd && position >= 0 && position <= 1;
    if (!isPosition) throw std::runtime_error("Plug-ins of this kind want numbers from 0 to 1.");
    SetParameter(index, position);
}

std::vector<std::uint8_t> Vst2Plugin::SaveState() {
    const std::uint8_t* state = nullptr;
    const std::intptr_t size = Ask(GetChunk, 0, 0, &state);
    return {state, state + size};
}

bool Vst2Plugin::LoadState(std::span<const std::uint8_t> state) {
    return Ask(SetChunk, 0, std::ssize(state), const_cast<std::uint8_t*>(state.data())) != 0;
}

void Vst2Plugin::Process(float* const* inputs, float* const* outputs, int sampleCount) {
    std::copy_n(inputs, std::min<std::size_t>(2, inputs_.size()), inputs_.begin());
    std::copy_n(outputs, std::min<std::size_t>(2, outputs_.size()), outputs_.begin());
    effect_->processReplacing(effect_, inputs_.data(), outputs_.data(), sampleCount);
}
