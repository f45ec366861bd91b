#include <cmath>
#include <gmock/gmock.h>
#include <numbers>
#include <thread>

#include "core/NRandom.h"
#include "dsp/NSignalGenerator.h"
#include "dsp/NSignalGeneratorShapes.h"
#include "tests/Texts.h"
#include "xml/NXMLStoreContext.h"

using testing::Each;
using testing::FloatNear;

static constexpr int length = NSignalGenerator::periodLength;
static constexpr double turn = 2 * std::numbers::pi;

static std::vector<float> MakeWave(double phase, double frequency = 1) {
    std::vector<float> wave(length);
    for (int i = 0; i < length; ++i)
        wave[i] = static_cast<float>(std::sin(turn * (frequency * i / length + phase)));
    return wave;
}

static std::vector<float> Render(NSignalGenerator& generator) {
    generator.Generate();
    const auto period = generator.Period();
    EXPECT_EQ(period.back(), period.front());
    return {period.begin(), period.end() - 1};
}

static auto IsLike(const std::vector<float>& wave, float tolerance = 2e-4f) {
    return testing::Pointwise(FloatNear(tolerance), wave);
}

TEST(NSignalGeneratorShapes, HaveNamesAndKnownPlaces) {
    const auto basic = NGetBasicShapes();
    ASSERT_EQ(basic.size(), 16u);
    for (const int shape : {0, 1, 2, 3, 4, 5, 9, 10}) {
        EXPECT_EQ(basic[shape].samples[2048], 1) << shape;
        EXPECT_EQ(basic[shape].samples[6144], -1) << shape;
    }
    const auto& rectangle = basic[11].samples;
    EXPECT_THAT((std::vector{rectangle[0], rectangle[15], rectangle[4080], rectangle[4095], rectangle[4111]}),
                testing::ElementsAre(0, 1, 1, 0, -1));
    EXPECT_FLOAT_EQ(basic[12].samples.back(), 1 / 8192.0f);
    EXPECT_FLOAT_EQ(basic[14].samples[0], (2531011 >> 16 & 0x7FFF) * (2.0f / 32767) - 1);
    EXPECT_FLOAT_EQ(basic[15].samples[0], 0xCCDD1122 % 1000000 * 0.000002f - 1);

    const auto steps = NGetStepShapes();
    ASSERT_EQ(steps.size(), 37u);
    EXPECT_EQ(steps[19].name, "Sine saw");
    EXPECT_EQ(steps[36].name, "Wobble 4 mirror");
    EXPECT_EQ(std::ranges::count(steps[15].samples, 0), 512);
    EXPECT_EQ(steps[16].samples.front(), 1);

    EXPECT_EQ(NShapeMorph(0).ToString(), "Exponencial");
    EXPECT_EQ(NShapeMorph(5.3).ToString(), "70% Sine, 30% Harmonics");
    EXPECT_EQ(NShapeMorph(14.999).ToString(), "Mess");
    EXPECT_EQ(NShapeMorph(20).ToString(), "Mess");
}

TEST(NSignalGenerator, MixesItsLayers) {
    NSignalGenerator generator;
    const std::vector<float> sine = MakeWave(0);
    EXPECT_THAT(Render(generator), IsLike(sine));

    // Steps of 1 and -1 over half a sine: their depth counts twice.
    generator.stepDepth = 0.5;
    generator.steps.count = 2;
    const float peak = 0.5f + 0.25f;
    EXPECT_THAT(Render(generator)[1024], FloatNear((0.5f * sine[1024] + 0.25f) / peak, 1e-5f));

    generator.envelopeDepth = 1;
    EXPECT_THAT(Render(generator)[1024], FloatNear(0.5f + 0.25f, 1e-5f)) << "the curve is a triangle";

    generator.stepDepth = 1;
    generator.steps.count = 3;
    const std::vector<float> steps = Render(generator);
    EXPECT_THAT((std::vector{steps[2729], steps[2730], steps[5460], steps[5461]}),
                testing::ElementsAre(1, -1, -1, 1));

    generator.SetCustomSample(std::vector{0.1f, -0.2f, NAN});
    generator.customSampleDepth = 1;
    const std::vector<float> custom = Render(generator);
    EXPECT_EQ(std::ranges::count(custom, 0.5f), 2731);
    EXPECT_EQ(std::ranges::count(custom, 0.0f), 2730);
    EXPECT_THROW(generator.SetCustomSample({}), NException);
}

TEST(NSignalGenerator, TransformsThePeriod) {
    const struct {
        double NSignalGeneratorSettings::*setting;
        double value;
        int crossing;  // where the sine falls below 0
    } cases[] = {
        {&NSignalGeneratorSettings::phase, 0.25, 6144},
        {&NSignalGeneratorSettings::phase, 1, 4096},
        {&NSignalGeneratorSettings::halve, 0.5, 6143},
        {&NSignalGeneratorSettings::halve, -1, 2},
        {&NSignalGeneratorSettings::skew, -1, 4096},
        {&NSignalGeneratorSettings::fullSkew, 1, 7643},  // 8191 * 0.5 to the power 0.1
        {&NSignalGeneratorSettings::fullSkew, -1, 548},
    };
    for (const auto& test : cases) {
        NSignalGenerator generator;
        generator.*test.setting = test.value;
        const std::vector<float> period = Render(generator);
        int crossing = 1;
        while (period[crossing - 1] < 0 || period[crossing] >= 0) ++crossing;
        EXPECT_NEAR(crossing, test.crossing, 2) << test.value;
    }

    NSignalGenerator generator;
    generator.harmonicLevels[0] = 1;
    generator.harmonicPhases[0] = 0.5;
    std::vector<float> expected = MakeWave(0);
    const std::vector<float> octave = MakeWave(0.5, 2);
    float peak = 0;
    for (int i = 0; i < length; ++i) peak = std::max(peak, std::abs(expected[i] += octave[i]));
    for (float& sample : expected) sample /= peak;
    EXPECT_THAT(Render(generator), IsLike(expected));
}

TEST(NSignalGenerator, RendersTheHarmonicsThatItMeasures) {
    NSignalGenerator generator;
    for (const double phase : {0.0, 0.25, 0.7}) {
        const std::vector<float> wave = MakeWave(phase);
        generator.SetHarmonicsFromWaveform(std::span<const float, length>(wave));
        EXPECT_EQ(generator.mode, NSignalGeneratorMode::Harmonics);
        EXPECT_EQ(generator.magnitudes[0], 1);
        EXPECT_NEAR(generator.phases[0], phase, 1e-5);
        EXPECT_THAT(Render(generator), IsLike(wave));
    }

    std::vector<float> click(length);
    click[0] = 1;
    generator.SetHarmonicsFromWaveform(std::span<const float, length>(click));
    EXPECT_THAT(generator.magnitudes, Each(FloatNear(1, 1e-3f)));
    const std::vector<float> silence(length);
    generator.SetHarmonicsFromWaveform(std::span<const float, length>(silence));
    EXPECT_THAT(Render(generator), Each(FloatNear(0, 1e-6f)));
}

TEST(NSignalGenerator, TakesHarmonicsFromSounds) {
    NSignalGenerator generator;
    generator.mode = NSignalGeneratorMode::Harmonics;
    generator.GenerateHarmonics();
    EXPECT_EQ(generator.SourceReport(), "The sample has not been loaded or is too short.");
    const auto drawn = generator.magnitudes;
    generator.GenerateHarmonics();
    EXPECT_EQ(generator.magnitudes, drawn) << "the seed is the same";

    for (const int size : {8192, 10000, 44100}) {
        std::vector<float> sound(size);
        for (int i = 0; i < size; ++i)
            sound[i] = static_cast<float>(0.5 * std::sin(turn * 441 * i / 44100 + 0.03));
        generator.sourceSample = std::make_shared<std::vector<float>>(std::move(sound));
        generator.GenerateHarmonics();
        const NString& report = generator.SourceReport();
        EXPECT_GT(report.Find("Detected pitch: 441"), 0) << testing::PrintToString(report);
        EXPECT_GT(report.Find("101 samples"), 0) << testing::PrintToString(report);
        EXPECT_THAT(Render(generator), IsLike(MakeWave(0), 0.04f));
    }
}

TEST(NSignalGenerator, FindsThePeriodOfNoisySounds) {
    NSignalGenerator generator;
    NRandom random(1);
    struct Case {
        int frequency;
        NString period;
    };
    const Case cases[] = {{110, "402 samples"}, {220, "201 samples"}};
    for (const auto& [frequency, period] : cases) {
        std::vector<float> sound(44100);
        for (int i = 0; i < 44100; ++i)
            sound[i] = static_cast<float>(std::sin(turn * frequency * i / 44100) + 0.2 * random.DrawSigned());
        generator.sourceSample = std::make_shared<std::vector<float>>(std::move(sound));
        generator.GenerateHarmonics();
        const NString& report = generator.SourceReport();
        EXPECT_GT(report.Find(period), 0) << testing::PrintToString(report);
    }
}

TEST(NSignalGenerator, KeepsTheHarmonicsOfASoundThatIsMissing) {
    NSignalGenerator generator;
    generator.sampleFilePath = "/music/Bass.wav";
    generator.magnitudes[1] = 0.5;
    generator.GenerateHarmonics();
    EXPECT_EQ(generator.magnitudes[1], 0.5f);
    EXPECT_GE(generator.SourceReport().Find("/music/Bass.wav"), 0);
    generator.sampleRatio = 0;
    generator.GenerateHarmonics();
    EXPECT_NE(generator.magnitudes[1], 0.5f);
}

TEST(NSignalGenerator, LoadsWhileAnotherThreadRenders) {
    NXMLItem flat("flat"), drawn("drawn");
    NSignalGenerator generator;
    generator.SaveToXML(flat);
    generator.envelopeDepth = generator.stepDepth = generator.customSampleDepth = 0.5;
    for (int i = 1; i < 100; ++i) generator.envelope.points.push_back({.x = i / 100.0});
    generator.SetCustomSample(MakeWave(0.1, 3));
    generator.SaveToXML(drawn);

    std::atomic isLoading = true;
    std::thread renderer([&] {
        while (isLoading) generator.Generate();
    });
    for (int i = 0; i < 50; ++i) {
        generator.LoadFromXML(i % 2 == 0 ? flat : drawn);
        generator.SetCustomSample(MakeWave(0.1, 3));
        generator.GenerateHarmonics();
    }
    isLoading = false;
    renderer.join();
    EXPECT_EQ(generator.envelope.points.size(), 103u);
}

TEST(NSignalGenerator, KeepsItsSettingsInXML) {
    NSignalGenerator saved;
    saved.shape = 3.5, saved.stepDepth = 0.25, saved.skew = -0.5, saved.envelopeDepth = 0.5;
    saved.steps.count = 5;
    saved.steps.shapes[4] = 36;
    saved.steps.startsAtLowest = false;
    saved.usesTransform = true;
    saved.transform.points[1].y = 0.5;
    saved.SetCustomSample(MakeWave(0.1, 3));
    saved.customSampleDepth = 0.125;
    NXMLItem item("value");
    saved.SaveToXML(item);
    saved.SaveToXML(item);

    NSignalGenerator loaded;
    loaded.LoadFromXML(item);
    EXPECT_EQ(loaded.transform.points.size(), 2u);
    EXPECT_THAT(Render(loaded), IsLike(Render(saved), 1e-5f));

    saved.mode = NSignalGeneratorMode::Harmonics;
    saved.seed = UINT64_MAX;
    saved.GenerateHarmonics();
    saved.SaveToXML(item);
    loaded.LoadFromXML(item);
    EXPECT_EQ(loaded.seed, UINT64_MAX);
    EXPECT_THAT(Render(loaded), IsLike(Render(saved), 1e-6f));

    item.GetOrAddSubItem("Harmonics").GetOrAddSubItem("Phases").text = "12";
    item.GetOrAddSubItem("Harmonics").SetAttribute("Count", 1);
    EXPECT_THROW(loaded.LoadFromXML(item), NException);
    EXPECT_EQ(loaded.harmonicCount, 32);
}

TEST(NSignalGenerator, StaysWithinItsTablesWhateverAFileSays) {
    const NString numbers[] = {"1e300", "-1e300", "nan", "-99999999999", "99999999999", "0"};
    const NString keysThatDefaultsLack[] = {"Halve",     "Skew",           "FullSkew", "Phase",
                                            "Harmonic2", "HarmonicPhase2", "Types0",   "c"};
    for (const NString& number : numbers) {
        for (const NString& mode : {NString("Normal"), NString("Harmonics")}) {
            NSignalGenerator generator;
            generator.usesTransform = generator.usesAmplitudeTransform = true;
            generator.mode = NEnumFromString<NSignalGeneratorMode>(mode);
            generator.SetCustomSample(MakeWave(0));
            NXMLItem item;
            generator.SaveToXML(item);
            const auto fill = [&](NXMLItem& target, const auto& self) -> void {
                const NXMLItem original = target;
                for (const NAttribute& attribute : original.attributes)
                    target.SetAttribute(attribute.name, number);
                for (const NString& key : keysThatDefaultsLack) target.SetAttribute(key, number);
                target.SetAttribute("Mode", mode);
                for (NXMLItem& subItem : target.subItems) self(subItem, self);
            };
            fill(item, fill);
            std::vector<float> rubbish(length, NAN);
            if (NXMLItem* custom = item.FindSubItem("CustomSample"))
                custom->SetBinaryData({reinterpret_cast<std::uint8_t*>(rubbish.data()), 4 * rubbish.size()},
                                      NBinaryForm::Compressed);
            try {
                generator.LoadFromXML(item);
            } catch (const NException&) {
                continue;
            }
            EXPECT_THAT(Render(generator), Each(testing::AllOf(testing::Ge(-1.001f), testing::Le(1.001f))))
                << testing::PrintToString(number);
        }
    }
}

/** Those of an envelope may lie anywhere. */
TEST(NStepSequence, KeepsItsLevels) {
    NStepSequence steps;
    steps.levels = {12, -60};
    NXMLItem preset;
    steps.StoreSteps(NSaveTo(preset), NStepSequence::mostSteps);
    NStepSequence loaded;
    loaded.StoreSteps(NLoadFrom(preset), NStepSequence::mostSteps);
    EXPECT_EQ(loaded, steps);
}

TEST(NStepSequence, FilesMayNameShapesThatDoNotExist) {
    NXMLItem preset;
    preset.SetAttribute("Types0", 200);
    preset.SetAttribute("Types1", -200);
    NStepSequence steps;
    steps.StoreSteps(NLoadFrom(preset), NStepSequence::mostSteps);
    std::vector<float> period(length);
    steps.Render(period, 1);
    EXPECT_EQ(steps.shapes[0], static_cast<int>(NGetStepShapes().size()) - 1);
    EXPECT_EQ(steps.shapes[1], 0);
}
