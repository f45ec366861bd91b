#include "benchmarks/Comparison.h"
#include "tools/host/Recording.h"
#include "tools/host/Vst2Plugin.h"

/** A plug-in that gets drums, block by block. */
class Player {
public:
    Player(const char* path, int blockSize)
        : blockSize_(blockSize), plugin_(path, sound_.sampleRate, blockSize) {}

    void operator()() {
        constexpr int second = 48000;
        for (int start = 0; start < second; start += blockSize_) {
            float* const inputs[] = {&sound_.channels[0][start], &sound_.channels[1][start]};
            float* const outputs[] = {&output_[0][0], &output_[1][0]};
            plugin_.Process(inputs, outputs, blockSize_);
        }
    }

private:
    Recording sound_ = Recording::Get("drums");
    int blockSize_;
    std::array<std::array<float, 1024>, 2> output_;
    Vst2Plugin plugin_;
};

static void TimePlugins() {
    constexpr struct {
        const char* name;
        const char* path;
    } peers[] = {{"LSP Compressor Stereo", "/usr/lib/vst/lsp-plugins/compressor-stereo.so"},
                 {"ZamCompX2", "/usr/lib/vst/ZamCompX2-vst.so"}};
    for (const int blockSize : {64, 512}) {
        for (const auto& [name, path] : peers) {
            Player ours(PLUGIN, blockSize), theirs(path, blockSize);
            Compare("Whole plug-in, 1 s", blockSize, name, std::ref(ours), std::ref(theirs));
        }
    }
}
static const BenchmarkGroup pluginGroup(TimePlugins);
