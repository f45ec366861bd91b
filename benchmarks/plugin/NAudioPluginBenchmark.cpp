#include <cmath>
#include <thread>

#include "benchmarks/Comparison.h"
#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

static constexpr int sampleRate = 48000;

/** A second of stereo sound for a plug-in or its effect. */
class Sound {
public:
    Sound() {
        for (int i = 0; i < sampleRate; ++i) left_[i] = right_[i] = std::sin(i * 0.01f);
    }

    void Play(int blockSize, const auto& process) {
        for (int start = 0; start < sampleRate; start += blockSize) {
            const float* inputs[8] = {&left_[start], &right_[start]};
            float* outputs[8] = {&leftOut_[start], &rightOut_[start]};
            process(inputs, outputs, std::min(blockSize, sampleRate - start));
        }
    }

private:
    std::vector<float> left_{std::vector<float>(sampleRate)}, right_{left_}, leftOut_{left_},
        rightOut_{left_};
};

/** The compressor as a host has it. */
class Instance {
public:
    Instance() {
        plugin_.SetSampleRate(sampleRate);
        plugin_.InitProcessing();
    }
    void Play(int blockSize) {
        sound_.Play(blockSize, [this](auto inputs, auto outputs, int count) {
            plugin_.ProcessBlock({inputs, outputs, count});
        });
    }

private:
    NTarvikAudioEffectPlugin plugin_{"NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface};
    Sound sound_;
};

static void TimePlugin() {
    Instance instance;
    NBrevane effect;
    effect.Prepare(2, sampleRate);
    Sound sound;
    for (const int blockSize : {64, 512}) {
        Compare(
            "Plug-in, 1 s", blockSize, "its effect alone", [&] { instance.Play(blockSize); },
            [&] {
                sound.Play(blockSize, [&](auto inputs, auto outputs, int count) {
                    effect.Process({}, inputs, outputs, count);
                });
            });
    }

    std::array<Instance, 8> instances;
    const auto playForAWhile = [](Instance& player) {
        for (int second = 0; second < 20; ++second) player.Play(512);
    };
    Compare(
        "8 plug-ins in 8 threads, 20 s", 512, "a single one",
        [&] {
            std::vector<std::jthread> threads;
            for (Instance& player : instances) threads.emplace_back([&] { playForAWhile(player); });
        },
        [&] { playForAWhile(instance); });
}
static const BenchmarkGroup pluginGroup(TimePlugin);
