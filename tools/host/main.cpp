#include <algorithm>
#include <cstdio>
#include <exception>
#include <filesystem>
#include <numeric>
#include <stdexcept>

#include "tools/host/HostedPlugin.h"
#include "tools/host/Recording.h"

static constexpr const char* usage = R"(Sends sound through an effect, as a host does it.

    host PLUGIN SOUND RESULT.wav [PARAMETER=VALUE]...

PLUGIN     a bundle for VST3, or a library for VST 2.4
SOUND      a file, or one of these, which are made up: drums voice bass music
PARAMETER  a part of its name, such as "Threshold=-24 dB"; VST 2.4 takes only values from 0 to 1
)";

static constexpr int blockSize = 512;

static void Set(HostedPlugin& plugin, const std::string& setting) {
    const std::size_t split = setting.find('=');
    if (split == std::string::npos) throw std::runtime_error("\"" + setting + "\" has no value.");
    plugin.SetParameterText(plugin.FindParameter(setting.substr(0, split)), setting.substr(split + 1));
}

/** The result begins and ends with the sound, however late the plug-in makes it. */
static Recording Process(HostedPlugin& plugin, Recording sound) {
    const int latency = plugin.Latency(), length = sound.Length();
    for (auto& channel : sound.channels) channel.resize(length + latency);
    for (int start = 0; start < length + latency; start += blockSize) {
        float* const channels[] = {&sound.channels[0][start], &sound.channels[1][start]};
        plugin.Process(channels, channels, std::min(blockSize, length + latency - start));
    }
    for (auto& channel : sound.channels) channel.erase(channel.begin(), channel.begin() + latency);
    return sound;
}

static void Report(const Recording& before, const Recording& after) {
    const std::vector<double> levels = before.LevelsDb(), newLevels = after.LevelsDb();
    constexpr double silenceDb = -60;
    std::vector<double> reductions;
    for (std::size_t i = 0; i < levels.size(); ++i)
        if (levels[i] > silenceDb) reductions.push_back(levels[i] - newLevels[i]);
    if (reductions.empty()) return;
    std::printf(
        "The level went down by %.1f dB on average and by %.1f dB at most; peaks from %.1f to %.1f dB.\n",
        std::reduce(reductions.begin(), reductions.end()) / reductions.size(), std::ranges::max(reductions),
        before.PeakDb(), after.PeakDb());
}

/** The file with the sound as it was. Sound that is made up gets one beside the result. */
static std::string KeepOriginal(const Recording& sound, const std::string& name, const std::string& result) {
    if (std::filesystem::exists(name)) return name;
    const std::string original = std::filesystem::path(result).replace_extension("before.wav");
    sound.Save(original);
    return original;
}

int main(int count, char** arguments) try {
    if (count < 4) {
        std::fputs(usage, stderr);
        return 2;
    }
    const Recording sound = Recording::Get(arguments[2]);
    const auto plugin = HostedPlugin::Load(arguments[1], sound.sampleRate, blockSize);
    for (int i = 4; i < count; ++i) Set(*plugin, arguments[i]);
    const Recording result = Process(*plugin, sound);
    result.Save(arguments[3]);
    std::printf("%s has processed %.1f seconds of %s.\n", plugin->Name().c_str(), sound.Seconds(),
                arguments[2]);
    Report(sound, result);
    std::printf("Compare %s with %s.\n", arguments[3],
                KeepOriginal(sound, arguments[2], arguments[3]).c_str());
    return 0;
} catch (const std::exception& problem) {
    std::fprintf(stderr, "host: %s\n", problem.what());
    return 1;
}
