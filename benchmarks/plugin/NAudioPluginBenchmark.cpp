#include <cmath>

#include "benchmarks/Comparison.h"
#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

/** What the way through a plug-in costs beside the effect alone, for a second of stereo sound. */
static void TimePlugin() {
    constexpr int rate = 48000;
    std::vector<float> left(rate), right(rate), leftOut(rate), rightOut(rate);
    for (int i = 0; i < rate; ++i) left[i] = right[i] = std::sin(i * 0.01f);

    const auto makeRun = [&](int blockSize, auto process) {
        return [=, &left, &right, &leftOut, &rightOut] {
            for (int start = 0; start < rate; start += blockSize) {
                const float* inputs[8] = {&left[start], &right[start]};
                float* outputs[8] = {&leftOut[start], &rightOut[start]};
                process(inputs, outputs, std::min(blockSize, rate - start));
            }
        };
    };
    for (const int blockSize : {64, 512}) {
        const auto effect = std::make_shared<NBrevane>();
        effect->Prepare(2, rate);
        const auto plugin = std::make_shared<NTarvikAudioEffectPlugin>(NString("NBrevane"), NString("Tarvik"),
                                                                       NBrevaneAudioEffectPluginInterface);
        plugin->SetSampleRate(rate);
        plugin->InitProcessing();
        Compare("Plug-in, 1 s", blockSize, "its effect alone",
                makeRun(blockSize,
                        [=](auto inputs, auto outputs, int count) {
                            plugin->ProcessBlock({inputs, outputs, count});
                        }),
                makeRun(blockSize, [=](auto inputs, auto outputs, int count) {
                    effect->Process({}, inputs, outputs, count);
                }));
    }
}
static const BenchmarkGroup pluginGroup(TimePlugin);
