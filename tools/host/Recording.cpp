#include "tools/host/Recording.h"

#include <algorithm>
#include <cmath>
#include <sndfile.h>
#include <stdexcept>

#include "tools/host/Synthesis.h"

static Recording Load(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    std::vector<float> frames(info.frames * info.channels);
    const sf_count_t count = sf_readf_float(file, frames.data(), info.frames);
    sf_close(file);

    Recording sound{.sampleRate = static_cast<double>(info.samplerate), .channels = {}};
    for (int channel = 0; channel < 2; ++channel) {
        const int source = std::min(channel, info.channels - 1);
        for (sf_count_t frame = 0; frame < count; ++frame)
            sound.channels[channel].push_back(frames[frame * info.channels + source]);
    }
    return sound;
}

Recording Recording::Get(const std::string& name) {
    if (name == "drums") return SynthesizeDrums();
    if (name == "voice") return SynthesizeVoice();
    if (name == "bass") return SynthesizeBass();
    if (name == "music") return SynthesizeMusic();
    return Load(name);
}

void Recording::Save(const std::string& path) const {
    SF_INFO info{};
    info.samplerate = static_cast<int>(sampleRate);
    info.channels = 2;
    info.format = SF_FORMAT_WAV | SF_FORMAT_FLOAT;
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    if (!file) throw std::runtime_error(path + ": " + sf_strerror(nullptr));
    std::vector<float> frames;
    for (int frame = 0; frame < Length(); ++frame)
        frames.insert(frames.end(), {channels[0][frame], channels[1][frame]});
    const bool isWhole = sf_writef_float(file, frames.data(), Length()) == Length();
    if (sf_close(file) != 0 || !isWhole) throw std::runtime_error(path + " could not be written.");
}

double Recording::PeakDb() const {
    float peak = 0;
    for (const auto& channel : channels)
        for (const float sample : channel) peak = std::max(peak, std::abs(sample));
    return 20 * std::log10(peak);
}

std::vector<double> Recording::LevelsDb() const {
    const int step = static_cast<int>(sampleRate / 100);
    std::vector<double> levels;
    for (int start = 0; start + step <= Length(); start += step) {
        double power = 1e-12;
        for (const auto& channel : channels)
            for (int i = start; i < start + step; ++i) power += channel[i] * channel[i] / (2.0 * step);
        levels.push_back(10 * std::log10(power));
    }
    return levels;
}
