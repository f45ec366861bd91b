#include "tools/host/HostedPlugin.h"

#include <filesystem>

#include "tools/host/Vst2Plugin.h"
#include "tools/host/Vst3Plugin.h"

std::unique_ptr<HostedPlugin> HostedPlugin::Load(const std::string& path, double sampleRate, int blockSize) {
    if (std::filesystem::path(path).extension() == ".vst3")
        return std::make_unique<Vst3Plugin>(path, sampleRate, blockSize);
    return std::make_unique<Vst2Plugin>(path, sampleRate, blockSize);
}

int HostedPlugin::FindParameter(const std::string& text) {
    for (int index = 0; index < ParameterCount(); ++index)
        if (ParameterName(index).find(text) != std::string::npos) return index;
    throw std::runtime_error("There is no parameter \"" + text + "\".");
}
