#include <algorithm>
#include <gtest/gtest.h>
#include <random>
#include <utility>

#include "dsp/NAutoGainProcessor.h"
#include "dsp/NUpSampler.h"

constexpr double sampleRate = 48000;
constexpr int blockSize = 64;

/** An effect that scales stereo sound, with the processor around it. */
class ScalingEffect {
public:
    explicit ScalingEffect(float factor) : factor_(factor) { processor_.Setup(sampleRate, 2); }

    /** The gain of the whole after so many seconds of noise. */
    double GainAfter(double seconds, float level = 0.1f) {
        std::uniform_real_distribution<float> samples(-level, level);
        std::vector<float> left(blockSize), right(blockSize);
        float* const channels[] = {left.data(), right.data()};
        float input = 0;
        for (int i = 0; i < seconds * sampleRate; i += blockSize) {
            for (float* channel : channels)
                std::generate_n(channel, blockSize, [&] { return samples(random_); });
            processor_.MeasureInput(channels, blockSize);
            input = right.back();
            for (float* channel : channels)
                for (int k = 0; k < blockSize; ++k) channel[k] *= factor_;
            processor_.MeasureOutputAndCompensate(channels, blockSize);
        }
        return right.back() / input;
    }

private:
    NAutoGainProcessor processor_;
    float factor_;
    std::mt19937 random_;
};

TEST(NAutoGainProcessor, MakesTheOutputAsLoudAsTheInput) {
    const struct {
        float effect;
        double gain;
    } cases[] = {{1, 1}, {0.25f, 1}, {5, 1}, {0.001f, 0.1}, {1000, 10}, {0, 0}};
    for (const auto& [effect, gain] : cases)
        EXPECT_NEAR(ScalingEffect(effect).GainAfter(4), gain, 0.007 * gain);
}

TEST(NAutoGainProcessor, BeginsFromSilenceAndAmplifiesNothingAtFirst) {
    ScalingEffect effect(0.5f);
    EXPECT_LT(effect.GainAfter(0.001), 0.5);
    EXPECT_NEAR(effect.GainAfter(1.9), 0.5, 1e-6);
    EXPECT_NEAR(effect.GainAfter(0.2), 1, 0.01);
}

/** Up-sampling smears a hit, and its start may be louder or lower than the sound that follows. */
TEST(NAutoGainProcessor, LeavesAHitAfterSilenceAsItIs) {
    for (const NUpSampler::Settings& settings : {NUpSampler::Settings{sampleRate, 2, true},
                                                 {sampleRate, 4, true},
                                                 {sampleRate, 2, false},
                                                 {sampleRate, 16, false}})
        for (const int onset : {0, 20, 50, 63}) {
            SCOPED_TRACE(testing::Message() << settings.factor << " times, " << onset);
            NUpSampler upSampler;
            upSampler.Initialize(settings);
            NAutoGainProcessor processor;
            processor.Setup(sampleRate, 1);
            processor.SetDelay(NUpSampler::Latency(settings));
            std::vector<float> sound(blockSize), plain(blockSize);
            float* const channel = sound.data();
            for (int i = -5 * 48000 / blockSize * blockSize; i < 3000; i += blockSize) {
                for (int k = 0; k < blockSize; ++k) {
                    const int time = i + k - onset;
                    const bool isSounding = time < -2 * sampleRate || time >= 0;
                    sound[k] = isSounding ? static_cast<float>(0.5 * std::sin(0.1 * time + 1.5)) : 1e-15f;
                }
                processor.MeasureInput(&channel, blockSize);
                upSampler.UpSample(channel, blockSize);
                std::copy_n(upSampler.Input(), blockSize * settings.factor, upSampler.Output());
                upSampler.DownSample(channel, blockSize);
                plain = sound;
                processor.MeasureOutputAndCompensate(&channel, blockSize);
                if (i < -sampleRate) continue;
                for (int k = 0; k < blockSize; ++k) ASSERT_NEAR(sound[k], plain[k], 0.01) << i + k;
            }
        }
}

/** A square wave that goes through an effect, with the processor around it. */
class ProcessedWave {
public:
    ProcessedWave() { processor.Setup(sampleRate, 1); }

    /** The next block, as it comes out. */
    const std::vector<float>& Play(float level, float effect) {
        for (int i = 0; i < blockSize; ++i) sound_[i] = i % 2 == 0 ? level : -level;
        float* const channel = sound_.data();
        processor.MeasureInput(&channel, blockSize);
        for (float& sample : sound_) sample *= effect;
        processor.Level(&channel, 1, blockSize, sampleRate);
        processor.MeasureOutputAndCompensate(&channel, blockSize);
        return sound_;
    }

    NAutoGainProcessor processor;

private:
    std::vector<float> sound_ = std::vector<float>(blockSize);
};

TEST(NAutoGainProcessor, LetsNoFirstHitBurst) {
    ProcessedWave wave;
    for (int time = 0; time < 0.2 * sampleRate; time += blockSize)
        ASSERT_LT(std::ranges::max(wave.Play(time < 4800 ? 0 : 0.3f, 4)), 0.35f) << time;
}

/** A compressor takes much of the first sound, and little of a hit after it. */
TEST(NAutoGainProcessor, LetsNoHitBurstSoonAfterTheStart) {
    ProcessedWave wave;
    wave.processor.Setup(sampleRate, 1, 0.1);
    for (int time = 0; time < sampleRate; time += blockSize)
        ASSERT_LT(std::ranges::max(wave.Play(0.3f, time < 0.5 * sampleRate ? 0.05f : 1)), 0.35f) << time;
}

TEST(NAutoGainProcessor, KeepsItsGainInPauses) {
    for (const float effect : {0.1f, 10.0f}) {
        ProcessedWave wave;
        for (int time = 0; time < 6 * sampleRate; time += blockSize) {
            const bool isPause = time >= 4 * sampleRate && time < 5 * sampleRate;
            const std::vector<float>& sound = wave.Play(isPause ? 0 : 0.3f, effect);
            if (time < 5 * sampleRate) continue;
            for (const float sample : sound) ASSERT_NEAR(std::abs(sample), 0.3, 0.01) << effect;
        }
    }
}

TEST(NAutoGainProcessor, LetsNothingBurstAfterAPauseWithOtherSettings) {
    ProcessedWave wave;
    for (int time = 0; time < 8 * sampleRate; time += blockSize) {
        if (time == 5 * 48000) wave.processor.MeasureAnew();
        const bool isPause = time >= 4 * sampleRate && time < 7 * sampleRate;
        const float effect = time < 5 * sampleRate ? 0.05f : 1;
        ASSERT_LT(std::ranges::max(wave.Play(isPause ? 0 : 0.3f, effect)), 0.35f) << time;
    }
}

/** As a compressor does when its side chain hears less. */
TEST(NAutoGainProcessor, LetsNothingBurstWhileOtherSettingsTakeEffect) {
    ProcessedWave wave;
    double effect = 0.05;
    for (int time = 0; time < 8 * sampleRate; time += blockSize) {
        if (time == 5 * 48000) wave.processor.MeasureAnew();
        if (time >= 5 * 48000) effect = std::min(effect * 1.03, 1.0);
        const float limit = time > 4.5 * sampleRate ? 0.56f : 1;
        ASSERT_LT(std::ranges::max(wave.Play(0.5f, static_cast<float>(effect))), limit) << time;
    }
    EXPECT_NEAR(std::ranges::max(wave.Play(0.5f, 1)), 0.5, 0.01);
}

TEST(NAutoGainProcessor, LeavesNoHoleWhereADelayBegins) {
    ProcessedWave wave;
    wave.Play(0.3f, 1);
    wave.processor.BeginQuietly();
    wave.processor.SetDelay(4 * blockSize);
    for (int i = 0; i < 8; ++i) EXPECT_GT(std::ranges::max(wave.Play(0.3f, 1)), 0.2f) << i;
}

/** As when somebody listens to the difference, and it becomes another one while automation runs. */
TEST(NAutoGainProcessor, DoesNotExpectWhatOtherSettingsHaveMadeLoud) {
    ProcessedWave wave;
    const auto automate = [&](float effect) {
        for (int time = 0; time < 2 * sampleRate; time += blockSize) {
            wave.processor.MeasureAnew();
            wave.Play(0.3f, effect);
        }
    };
    automate(10);
    wave.processor.BeginQuietly();
    automate(1);
    EXPECT_LT(std::ranges::max(wave.Play(0.3f, 10)), 0.33f);
}

/** Their hits are louder than those that come in, since what follows each of them is softer. */
TEST(NAutoGainProcessor, LetsHitsBeAsLoudAsEverWhileAutomationRuns) {
    constexpr int beat = 12800;
    for (const int step : {blockSize, 5 * beat}) {
        ProcessedWave still, automated;
        for (int time = 0; time < 8 * sampleRate; time += blockSize) {
            const bool isHit = time % beat == 0;
            const float effect = isHit ? 1 : 0.25f;
            if (time % step == 0) automated.processor.MeasureAnew();
            const float right = std::ranges::max(still.Play(0.3f, effect));
            const float heard = std::ranges::max(automated.Play(0.3f, effect));
            if (!isHit || time < 7 * sampleRate) continue;
            EXPECT_NEAR(heard, right, 0.02 * right) << step << ", " << time;
        }
    }
}

TEST(NAutoGainProcessor, HoldsAToneBackWithoutAClick) {
    NAutoGainProcessor processor;
    processor.Setup(sampleRate, 1);
    constexpr double level = 0.5, frequency = 0.01;
    double effect = 0.05;
    std::vector<float> sound(blockSize);
    float* const channel = sound.data();
    float last = 0, steepest = 0;
    for (int time = 0; time < 6 * sampleRate; time += blockSize) {
        if (time == 5 * 48000) processor.MeasureAnew();
        for (int i = 0; i < blockSize; ++i)
            sound[i] = static_cast<float>(level * std::sin(frequency * (time + i)));
        processor.MeasureInput(&channel, blockSize);
        for (float& sample : sound) {
            if (time >= 5 * 48000) effect = std::min(effect * 1.0005, 1.0);
            sample *= static_cast<float>(effect);
        }
        processor.MeasureOutputAndCompensate(&channel, blockSize);
        for (const float sample : sound)
            steepest = std::max(steepest, std::abs(sample - std::exchange(last, sample)));
    }
    EXPECT_LT(steepest, 1.5 * level * frequency);
}

/** They are told by the sound before them, so those of settings that go to and fro need not cancel out. */
TEST(NAutoGainProcessor, IsAsLoudAsTheInputAfterAnyNumberOfJumps) {
    ProcessedWave wave;
    for (int time = 0; time < 62 * sampleRate; time += blockSize) {
        if (time < 60 * sampleRate && time % 24000 == 0) wave.processor.FollowJump(0.5);
        ASSERT_LT(std::ranges::max(wave.Play(0.5f, 1)), 2) << time;
    }
    EXPECT_NEAR(std::ranges::max(wave.Play(0.5f, 1)), 0.5, 0.01);
}

TEST(NAutoGainProcessor, LetsEffectsWithoutInputSoundSoonAfterAChange) {
    NAutoGainProcessor processor;
    processor.Setup(sampleRate, 1);
    processor.MeasureAnew();
    processor.SetInputPower(0.1);
    std::vector<float> sound;
    for (int block = 0; block < 2; ++block) {
        sound.assign(blockSize, 0.3f);
        float* const channel = sound.data();
        processor.MeasureOutputAndCompensate(&channel, blockSize);
    }
    EXPECT_NEAR(sound.back(), 0.3, 0.01);
}

TEST(NAutoGainProcessor, LeavesTheFirstHitAsItIsSoonAfterAChange) {
    NAutoGainProcessor processor;
    processor.Setup(sampleRate, 1);
    processor.MeasureAnew();
    for (const float input : {0.0f, 0.5f}) {
        std::vector<float> sound(blockSize, input);
        float* const channel = sound.data();
        processor.MeasureInput(&channel, blockSize);
        for (float& sample : sound) sample += 1e-15f;  // the noise of an effect
        processor.MeasureOutputAndCompensate(&channel, blockSize);
        EXPECT_NEAR(sound[1], input, 0.01);
    }
}

/** The filters of up-sampling let a hit sound before it is due. */
TEST(NAutoGainProcessor, LetsTheFirstHitComeEarly) {
    ProcessedWave wave;
    wave.processor.SetDelay(blockSize);
    wave.processor.MeasureAnew();
    for (const float level : {0.0f, 0.5f}) wave.Play(level, 1);
    EXPECT_NEAR(std::ranges::max(wave.Play(0.5f, 1)), 0.5, 0.01);
}

/** They may come from the host or from the effect, also while it warms up and soon after a change. */
TEST(NAutoGainProcessor, RecoversFromSamplesThatAreNoNumbers) {
    for (const float broken : {NAN, INFINITY}) {
        NAutoGainProcessor processor;
        processor.Setup(sampleRate, 1);
        processor.MeasureAnew();
        std::vector<float> sound(blockSize);
        float* const channel = sound.data();
        for (int i = 0; i < 1.5 * sampleRate; i += blockSize) {
            std::fill_n(channel, blockSize, i % 128 == 0 ? 0.5f : -0.5f);
            if (i == 640) sound[7] = broken;
            processor.MeasureInput(&channel, blockSize);
            if (i == 1280) sound[7] = broken;
            processor.MeasureOutputAndCompensate(&channel, blockSize);
        }
        EXPECT_NEAR(std::abs(sound[0]), 0.5, 0.01) << broken;

        // It was no sound that others may be as loud as after a change.
        processor.MeasureAnew();
        std::fill_n(channel, blockSize, 0.5f);
        processor.MeasureInput(&channel, blockSize);
        for (float& sample : sound) sample *= 10;
        processor.MeasureOutputAndCompensate(&channel, blockSize);
        EXPECT_LT(std::ranges::max(sound), 0.56f) << broken;
    }
}
