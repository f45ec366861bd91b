#include <complex>
#include <gmock/gmock.h>

#include "dsp/NAudioFilters.h"
#include "vector/FloatRoutines.h"

using namespace NAudioFilters;

static constexpr double sampleRate = 48000;

/** What a filter does to a frequency, found by letting an impulse through. */
template <int capacity> static double GainDb(const FilterBank<capacity>& bank, double frequency) {
    std::vector<float> sound(1 << 16);
    sound[0] = 1;
    typename FilterBank<capacity>::State states;
    bank.Process(states, sound.data(), sound.data(), static_cast<int>(sound.size()));

    std::complex<double> sum;
    for (std::size_t i = 0; i < sound.size(); ++i)
        sum += std::polar<double>(sound[i], -2 * std::numbers::pi * frequency / sampleRate * i);
    return 20 * std::log10(std::abs(sum));
}

TEST(NAudioFilters, SectionsMatchAnalogOnes) {
    const struct {
        FilterType type;
        double gainDb, frequency, q;
        double at100, at1000, at10000;  // from scipy: bilinear transforms of the analog prototypes
    } cases[] = {{FilterType::Peak, 6, 1000, 1, 0.0652, 6, 0.0476},
                 {FilterType::Peak, -12, 9000, 4, -0.0001, -0.0099, -5.4569},
                 {FilterType::LowShelf, 9, 200, 0.7, 8.3537, 0.0246, 0.0001},
                 {FilterType::HighShelf, -6, 3000, 0.5, -0.0066, -0.5961, -5.616},
                 {FilterType::BandPass, 0, 2000, 2, -32.0721, -10.056, -21.1059},
                 {FilterType::Notch, 0, 500, 1, -0.1844, -1.5922, -0.0079},
                 {FilterType::AllPass, 0, 2000, 0.3, 0, 0, 0},
                 {FilterType::AllPass6, 0, 2000, 0, 0, 0, 0},
                 {FilterType::LowPass, 0, 30000, 1, 0, 0, 0}};  // beyond half the rate: lets the sound pass
    for (const auto& test : cases) {
        FilterBank<1> bank;
        bank.Add(DesignSection(test.type, test.gainDb, test.frequency, sampleRate, test.q));
        EXPECT_NEAR(GainDb(bank, 100), test.at100, 0.001) << static_cast<int>(test.type);
        EXPECT_NEAR(GainDb(bank, 1000), test.at1000, 0.001) << static_cast<int>(test.type);
        EXPECT_NEAR(GainDb(bank, 10000), test.at10000, 0.001) << static_cast<int>(test.type);
    }
}

TEST(NAudioFilters, CascadesAreButterworthFilters) {
    const struct {
        FilterType type;
        int order;
        double corner, frequency, gainDb;  // from scipy.signal.butter of twice the order
    } cases[] = {{FilterType::LowPass, 1, 1000, 1000, -3.0103},
                 {FilterType::LowPass, 4, 1000, 1500, -28.3055},
                 {FilterType::LowPass, 10, 5000, 5500, -18.0044},
                 {FilterType::HighPass, 4, 300, 200, -28.1862},
                 {FilterType::HighPass, 10, 300, 270, -18.3709}};
    for (const auto& test : cases) {
        FilterBank<10> bank;
        bank.SetCascade(test.type, test.corner, sampleRate, test.order);
        EXPECT_NEAR(GainDb(bank, test.frequency), test.gainDb, 0.001) << test.order;
    }
}

/** What one filter remembers can make the next one roar, by 45 dB here. */
TEST(NAudioFilters, ChangeWithoutABurst) {
    const std::pair<FilterType, double> filters[] = {{FilterType::Notch, 1000},
                                                     {FilterType::LowPass, 30},
                                                     {FilterType::Peak, 20},
                                                     {FilterType::HighPass, 200}};
    for (const int count : {1, 4}) {
        FilterBank<4>::State state;
        for (int time = 0; const auto& [type, frequency] : filters) {
            FilterBank<4> bank;
            for (int i = 0; i < count; ++i) bank.Add(DesignSection(type, 3, frequency, sampleRate, 0.7));
            for (int block = 0; block < 100; ++block) {
                std::array<float, 64> sound;
                for (float& sample : sound) sample = static_cast<float>(std::sin(0.13 * time++));
                bank.Process(state, sound.data(), sound.data(), 64);
                for (const float sample : sound)
                    ASSERT_LT(std::abs(sample), 1.5) << count << ' ' << frequency;
            }
        }
    }
}

TEST(NAudioFilters, ChangeAsSlowlyAtAnyRate) {
    for (const int rate : {44100, 768000}) {
        FilterBank<1> bank;
        FilterBank<1>::State state;
        float sample = 0;
        for (const FilterType type : {FilterType::LowPass, FilterType::HighPass}) {
            bank.SetCascade(type, 1000, rate, 1);
            for (int time = 0; time < 0.01 * rate; ++time) {
                sample = 1;
                bank.Process(state, &sample, &sample, 1);
            }
        }
        EXPECT_NEAR(sample, 0.5, 0.01) << rate;
    }
}

TEST(NAudioFilters, DescribesTypes) {
    EXPECT_EQ(GetFilterDescription(FilterType::LowPass, 2, " "), "Low-pass (24 dB/oct)");
    EXPECT_EQ(GetFilterDescription(FilterType::Peak, 2, " "), "Peak");
}

TEST(NAudioFilters, SectionsThatWereOffHaveForgottenTheSound) {
    FilterBank<8> bank;
    FilterBank<8>::State states;
    const auto play = [&](int sectionCount, float sample) {
        bank.count = 0;
        while (bank.count < sectionCount) bank.Add(DesignSection(FilterType::Peak, 12, 50, sampleRate, 5));
        std::vector<float> sound(10000, sample);
        bank.Process(states, sound.data(), sound.data(), static_cast<int>(sound.size()));
        return NMaxAbsFloats(sound.data(), static_cast<int>(sound.size()));
    };
    for (const int fewer : {0, 4}) {
        play(8, 1);
        for (int i = 0; i < 20; ++i) play(fewer, 0);
        EXPECT_LT(play(8, 0), 1e-3) << fewer;
    }
}
