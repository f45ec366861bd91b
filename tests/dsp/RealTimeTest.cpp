#include <gtest/gtest.h>

#include "dsp/NAutoGainProcessor.h"
#include "dsp/NLoudnessDistribution.h"
#include "dsp/NLoudnessMeter.h"
#include "dsp/NUpSampler.h"
#include "tests/RealTime.h"

TEST(SoundProcessing, AllocatesNothingOnceItIsSetUp) {
    constexpr int longestBlock = 1000;
    constexpr double sampleRate = 48000;
    std::vector<float> sound(longestBlock, 0.5f);
    float* const channels[] = {sound.data(), sound.data()};

    NUpSampler upSamplers[2];
    for (const bool isHighQuality : {false, true}) {
        upSamplers[isHighQuality].Initialize({sampleRate, 4, isHighQuality});
        upSamplers[isHighQuality].Reserve(longestBlock);
    }
    NAutoGainProcessor autoGain;
    autoGain.Setup(sampleRate, 2);
    NLoudnessDistribution distributions[4];
    for (int type = 0; type < 4; ++type) {
        distributions[type].Settings().type = static_cast<NLoudnessSourceType>(type);
        distributions[type].Settings().rmsLength = 0.1;
        distributions[type].Setup(sampleRate);
    }
    NLoudnessMeter meter;
    meter.SetFormat(2, sampleRate);
    meter.SetMeasure(NLoudnessMeter::Integrated);

    const auto play = [&] {
        for (const int count : {1, longestBlock, 64, 999, longestBlock}) {
            autoGain.SetDelay(5 * count);
            autoGain.MeasureInput(channels, count);
            for (NUpSampler& upSampler : upSamplers) {
                upSampler.UpSample(sound.data(), count);
                upSampler.DownSample(sound.data(), count);
            }
            autoGain.MeasureOutputAndCompensate(channels, count);
            for (NLoudnessDistribution& distribution : distributions)
                distribution.Process(channels, 2, count);
            meter.Feed(channels, count);
        }
    };
    EXPECT_EQ(FindRealTimeFaults(play), RealTimeFaults());
}
