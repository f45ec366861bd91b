#include <ebur128.h>
#include <vector>

#include "benchmarks/Comparison.h"
#include "dsp/NAutoGainProcessor.h"
#include "dsp/NIntegratedLoudness.h"

static const BenchmarkGroup loudnessMeasurement([] {
    constexpr int rate = 48000;
    for (const int size : {64, 512}) {
        std::vector<float> sound(size), interleaved(2 * size);
        for (int i = 0; i < size; ++i) sound[i] = static_cast<float>(i * 7919 % 1000) / 1000 - 0.5f;
        for (int i = 0; i < 2 * size; ++i) interleaved[i] = sound[i / 2];
        float* const channels[] = {sound.data(), sound.data()};

        NIntegratedLoudness loudness;
        loudness.Setup(rate, 2);
        NAutoGainProcessor autoGain;
        autoGain.Setup(rate, 2);
        autoGain.SetDelay(100);
        ebur128_state* peer = ebur128_init(2, rate, EBUR128_MODE_I);
        const auto runPeer = [&] { ebur128_add_frames_float(peer, interleaved.data(), size); };
        Compare(
            "NIntegratedLoudness, stereo", size, "libebur128", [&] { loudness.Feed(channels, size); },
            runPeer);
        Compare(
            "NAutoGainProcessor, stereo", size, "libebur128",
            [&] {
                autoGain.MeasureInput(channels, size);
                autoGain.MeasureOutputAndCompensate(channels, size);
            },
            runPeer);
        ebur128_destroy(&peer);
    }
});
