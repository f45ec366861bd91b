#include <cmath>
#include <random>

#include "benchmarks/Comparison.h"
#include "compressor/NDynamicsProcessor.h"

/** A second of stereo sound: a beat of noise over a bass. */
static std::vector<float> MakeSound(int channel) {
    std::mt19937 random(channel);
    std::normal_distribution<float> noise;
    std::vector<float> sound(48000);
    for (int i = 0; i < 48000; ++i) {
        const float beat = std::exp(-(i % 12000) / 2000.0f);
        sound[i] = 0.3f * std::sin(i * 0.01f) + 0.3f * beat * noise(random);
    }
    return sound;
}

static void TimeCompressor() {
    const std::vector<float> left = MakeSound(0), right = MakeSound(1);
    std::vector<float> leftOut(48000), rightOut(48000);

    const auto makeRun = [&](int blockSize, bool isFull) {
        auto compressor = std::make_shared<NDynamicsProcessor>();
        compressor->options.sideChain.isEqualized = isFull;
        for (NEqualizerBand& band : compressor->options.sideChain.equalizer.bands) {
            band.isEnabled = true;
            band.y = 6;  // without a gain it would take no time
        }
        compressor->SetFormat(2, 48000);
        compressor->ApplySettings({.looksAhead = isFull});
        return [=, &left, &right, &leftOut, &rightOut] {
            for (int start = 0; start < 48000; start += blockSize) {
                const float* inputs[] = {&left[start], &right[start]};
                float* outputs[] = {&leftOut[start], &rightOut[start]};
                compressor->Process(inputs, outputs, inputs, std::min(blockSize, 48000 - start));
            }
        };
    };
    for (const int blockSize : {64, 512}) {
        Compare("Compressor, 1 s", blockSize, "plain settings", makeRun(blockSize, true),
                makeRun(blockSize, false));
    }
}
static const BenchmarkGroup compressorGroup(TimeCompressor);
