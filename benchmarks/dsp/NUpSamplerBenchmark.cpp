#include <algorithm>
#include <soxr.h>
#include <vector>

#include "benchmarks/Comparison.h"
#include "dsp/NUpSampler.h"

/** A peer whose filters stop as much as ours of high quality. */
class Soxr {
public:
    Soxr(double from, double to) {
        const soxr_quality_spec_t quality = soxr_quality_spec(SOXR_VHQ, 0);
        resampler_ = soxr_create(from, to, 1, nullptr, nullptr, &quality, nullptr);
    }
    ~Soxr() { soxr_delete(resampler_); }

    Soxr(const Soxr&) = delete;
    Soxr& operator=(const Soxr&) = delete;

    std::size_t Process(std::vector<float>& destination, const std::vector<float>& source,
                        std::size_t count) {
        std::size_t written;
        soxr_process(resampler_, source.data(), count, nullptr, destination.data(), destination.size(),
                     &written);
        return written;
    }

private:
    soxr_t resampler_;
};

static void CompareUpSampler(const char* what, int size, int factor, bool isHighQuality) {
    constexpr double rate = 48000;
    std::vector<float> sound(size);
    for (int i = 0; i < size; ++i) sound[i] = static_cast<float>(i * 7919 % 1000) / 1000 - 0.5f;

    NUpSampler upSampler;
    upSampler.Initialize({rate, factor, isHighQuality});
    Soxr up(rate, rate * factor), down(rate * factor, rate);
    std::vector<float> ours = sound, theirs(2 * size + 4096), high(factor * theirs.size());
    Compare(
        what, size, "soxr",
        [&] {
            upSampler.UpSample(sound.data(), size);
            std::copy_n(upSampler.Input(), size * factor, upSampler.Output());
            upSampler.DownSample(ours.data(), size);
        },
        [&] { down.Process(theirs, high, up.Process(high, sound, size)); });
}

static const BenchmarkGroup upSampler([] {
    for (const int size : {64, 512}) {
        CompareUpSampler("NUpSampler, 2x and back", size, 2, true);
        CompareUpSampler("NUpSampler, 4x and back", size, 4, true);
        CompareUpSampler("NUpSampler, 16x and back", size, 16, true);
        CompareUpSampler("plain, 4x and back", size, 4, false);
    }
});
