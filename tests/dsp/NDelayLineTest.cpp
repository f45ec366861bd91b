#include <gmock/gmock.h>
#include <numeric>

#include "core/NException.h"
#include "dsp/NArrayQueue.h"
#include "dsp/NDelayLine.h"
#include "dsp/NMovingAverage.h"

using testing::ElementsAre;

static std::vector<float> CountTo(int last) {
    std::vector<float> numbers(last);
    std::iota(numbers.begin(), numbers.end(), 1.0f);
    return numbers;
}

TEST(NDelayLine, DelaysBlocksOfAnySize) {
    for (const int length : {0, 1, 7, 300}) {
        NDelayLine line;
        line.SetLength(length);
        std::vector<float> sound = CountTo(1000);
        for (int start = 0, size = 1; start < 1000; start += size, size = std::min(size * 2, 1000 - start))
            line.Process(&sound[start], &sound[start], size);
        for (int i = 0; i < 1000; ++i) ASSERT_EQ(sound[i], std::max(i + 1 - length, 0)) << length;
    }
}

TEST(NDelayLine, StretchesWhatIsInIt) {
    NDelayLine line;
    line.SetLength(3);
    std::vector<float> sound = CountTo(4);
    line.Process(sound.data(), sound.data(), 4);  // 2, 3 and 4 stay
    line.SetLength(5);
    EXPECT_THAT(line.Samples(), ElementsAre(2, 2.5, 3, 3.5, 4));
    line.SetLength(2);
    EXPECT_THAT(line.Samples(), ElementsAre(2, 4));
}

TEST(NMovingAverage, ForgetsLoudSoundsWholly) {
    NMovingAverage average;
    average.SetLength(100);
    std::vector<float> powers(1000, 1e-9f);
    powers[10] = 1e9f;
    average.Process(powers.data(), 1000);
    EXPECT_FLOAT_EQ(powers[9], 1e-10f);
    EXPECT_FLOAT_EQ(powers[109], 1e7f);
    EXPECT_FLOAT_EQ(powers[999], 1e-9f);
}

TEST(NMovingAverage, ForgetsLoudSoundsThatItWasFedInPieces) {
    constexpr int pieceSize = 64;
    NMovingAverage average;
    average.SetLength(1000);
    std::vector<float> powers(31 * pieceSize);
    for (int i = 0; i < 900; ++i) powers[i] = 1 / (1.0f + i);
    for (std::size_t i = 0; i < powers.size(); i += pieceSize) average.Feed(&powers[i], pieceSize);
    EXPECT_NEAR(average.Average(), 0, 1e-15);
}

TEST(NMovingAverage, GoesOnWhenItsLengthChanges) {
    NMovingAverage average;
    average.SetLength(48);
    std::vector<float> powers(200, 0.5f);
    average.Process(powers.data(), 200);
    for (const int length : {480, 20, 1}) {
        average.SetLength(length);
        EXPECT_FLOAT_EQ(average.Average(), 0.5f) << length;
    }
}

TEST(NMovingAverage, ReachesTheSameAverageWhenItOnlyFeeds) {
    NMovingAverage processed, fed;
    for (NMovingAverage* average : {&processed, &fed}) average->SetLength(300);
    for (const int count : {1, 299, 1000, 77}) {
        std::vector<float> powers = CountTo(count);
        fed.Feed(powers.data(), count);
        processed.Process(powers.data(), count);
        EXPECT_FLOAT_EQ(fed.Average(), processed.Average());
    }
}

TEST(NArrayQueue, GivesBackSamplesInOrder) {
    NArrayQueue queue;
    queue.AppendSilence(2);
    const std::vector<float> sound = CountTo(1000);
    std::vector<float> taken(1000);
    for (int start = 0; start < 1000; start += 100) {
        queue.Append(&sound[start], 100);
        queue.Pop(&taken[start], 100);
    }
    for (int i = 0; i < 1000; ++i) ASSERT_EQ(taken[i], std::max(i - 1, 0));

    EXPECT_THROW(queue.Pop(taken.data(), 3), NException);
    EXPECT_EQ(queue.Count(), 2);
}
