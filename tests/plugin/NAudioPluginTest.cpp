#include <gmock/gmock.h>
#include <thread>

#include "dsp/NEnvelope.h"
#include "plugin/NAudioPlugin.h"
#include "plugin/NEnvelopeParameter.h"
#include "tests/RealTime.h"
#include "tests/Texts.h"
#include "tests/plugin/TestHost.h"

using testing::_;
using testing::Contains;
using testing::DoubleNear;
using testing::Each;
using testing::ElementsAre;
using testing::FloatNear;
using testing::Not;
using testing::Pair;

using Samples = std::vector<float>;

static Samples Ramp(int count) {
    Samples samples(count);
    for (int i = 0; i < count; ++i) samples[i] = static_cast<float>(i + 1);
    return samples;
}

static auto Segment(int length, double gain) { return Pair(length, DoubleNear(gain, 1e-9)); }

TEST(NAudioPlugin, MovesParametersEvenlyThroughALongBlock) {
    TestHost host;
    host.plugin->LoadState(NXMLItem("settings"));  // of an old version, which has no length for the steps
    host.plugin->SetParameter(0, 0.2);
    host.Process(1024);
    host.plugin->SetParameter(0, 0.6);
    host.Effect().segments.clear();
    for (const int length : {1024, 1024, 200}) host.Process(length);
    EXPECT_THAT(host.Effect().segments,
                ElementsAre(Segment(256, 0.2), Segment(256, 0.3), Segment(256, 0.4), Segment(256, 0.5),
                            Segment(1024, 0.6), Segment(200, 0.6)));

    host.plugin->SetParameter(0, 1);
    host.Effect().segments.clear();
    for (const int length : {200, 1024}) host.Process(length);
    EXPECT_THAT(host.Effect().segments, ElementsAre(Segment(200, 1), Segment(1024, 1)));
}

TEST(NAudioPlugin, MovesDynamicParametersAndObjectsEvenly) {
    static constexpr NParameterDescription moving{.isInterpolated = true};
    NEffectParameter parameter(moving);
    Samples levels;
    levels.reserve(100);
    double level = 0;
    const auto setLevel = [&](double value) {
        level = value;
        levels.push_back(static_cast<float>(value));
    };
    NSpecialParameter object{.name = "Level", .settings = {{moving, [&] { return level; }, setLevel}}};
    TestHost host;
    auto& plugin = *host.plugin;
    plugin.SetProcessingSettings({.interpolationStep = 256});
    host.Effect().ExchangeDynamicParameters({&parameter}, {&object});
    host.Process(1024);
    plugin.SetParameter(plugin.GetTotalParameterCount() - 1, 1);
    plugin.SetParameter(plugin.GetTotalParameterCount() - 2, 1);
    Samples sound(1024);
    float* const channels[] = {sound.data(), sound.data()};
    const NAudioBlock block = {channels, channels, 1024};
    EXPECT_EQ(FindRealTimeFaults([&] { plugin.ProcessBlock(block); }), RealTimeFaults());
    EXPECT_THAT(levels, ElementsAre(1, 0, 0.25, 0.5, 0.75, 1));
    EXPECT_EQ(parameter.Get(), 1);

    plugin.SetParameter(plugin.GetTotalParameterCount() - 1, 0);
    host.Effect().ExchangeDynamicParameters({}, {});
    host.Process(1024);
    EXPECT_EQ(level, 0);
}

TEST(NAudioPlugin, PassesSoundByAsLateAsItWouldProcessIt) {
    for (const int latency : {128, 20480}) {
        TestHost host;
        host.Effect().latency = latency;
        host.plugin->InitProcessing();
        EXPECT_EQ(host.plugin->GetLatency(), latency);
        host.plugin->SetParameter(0, 0.5);
        host.plugin->isBypassed = true;

        const Samples input = Ramp(latency + 512);
        Samples output, expected(latency);
        for (auto start = input.begin(); start != input.end(); start += 64)
            std::ranges::copy(host.Process({start, start + 64}), std::back_inserter(output));
        expected.insert(expected.end(), input.begin(), input.end() - latency);
        EXPECT_EQ(output, expected);
    }
}

/** Beside a track without the plug-in, highs would get lost otherwise. */
TEST(NAudioPlugin, IsLateByWholeSamplesWhateverTheEffectNeeds) {
    TestHost host;
    host.Effect().latency = 800;
    host.plugin->SetProcessingSettings({.upsamplingFactor = 8});
    int time = 0;
    const auto tone = [](int at) { return 0.5f * std::sin(0.13f * at); };
    for (const int latency : {800, 797, 804}) {
        host.Effect().latency = latency;
        Samples output;
        for (int block = 0; block < 20; ++block) {
            Samples sound(256);
            std::ranges::generate(sound, [&] { return tone(time++); });
            std::ranges::copy(host.Process(sound), std::back_inserter(output));
        }
        const int last = time - 1 - host.plugin->GetLatency(), end = static_cast<int>(output.size()) - 1;
        for (int i = 0; i < 100; ++i) ASSERT_NEAR(output[end - i], tone(last - i), 1e-3) << latency;
        const bool isFirst = time == static_cast<int>(output.size());
        for (int i = isFirst ? 1700 : 1; i < end; ++i)  // sounds without a tick
            ASSERT_LT(std::abs(output[i - 1] - 2 * output[i] + output[i + 1]), 0.012) << latency << " " << i;
    }
}

TEST(NAudioPlugin, FadesWhenItIsSwitchedOffAndOn) {
    TestHost host;
    host.plugin->SetParameter(0, 0.2);
    float last = host.Process(64).back();
    for (const bool isBypassed : {true, false}) {
        host.plugin->isBypassed = isBypassed;
        for (const float sample : host.Process(480)) {
            EXPECT_NEAR(sample, last, 0.005);
            last = sample;
        }
        EXPECT_FLOAT_EQ(last, isBypassed ? 1 : 0.2f);
    }
}

TEST(NAudioPlugin, TellsTheHostWhatOnlyStatesKeep) {
    TestHost host;
    NTarvikAudioEffectPlugin& plugin = *host.plugin;
    const NXMLItem state = plugin.SaveState();
    const std::function<void()> edits[] = {
        [&] { plugin.AssignParameter(plugin.midiSlots.controllers[0], 1); },
        [&] { plugin.lastPreset.Set({1}); },
        [&] { plugin.MoveToSlot(3, state); },
    };
    for (const auto& edit : edits) {
        plugin.LoadState(state);
        plugin.SelectSlot(plugin.ActiveSlot());
        NSleep(150);
        const auto before = &edit - edits;
        EXPECT_EQ(host.newStateCount, before) << "nothing that it has not done itself";
        edit();
        for (int wait = 0; wait < 500 && host.newStateCount == before; ++wait) NSleep(10);
        EXPECT_EQ(host.newStateCount, before + 1);
    }
}

TEST(NAudioPlugin, SoundsWhileSettingsAreSavedAndLoaded) {
    TestHost host;
    Samples output;
    const auto play = [&] {
        host.plugin->GetHostTailSize();  // which some hosts ask for with each block
        output = host.Process(64);
    };
    host.Effect().whileSerializing = [&] { std::jthread{play}; };
    NXMLItem state = host.plugin->SaveState();
    EXPECT_THAT(output, Each(FloatNear(1, 1e-6)));
    output.clear();
    host.plugin->LoadState(state);
    EXPECT_THAT(output, Each(FloatNear(1, 1e-6)));
}

/** Its parameters alone may be far too loud, where automatic gain belongs to them. */
TEST(NAudioPlugin, PlaysNothingOfAStateBeforeItsSetUp) {
    constexpr int oddLength = 65;  // that no set-up plays
    TestHost host;
    host.Process(oddLength);
    NXMLItem state = host.plugin->SaveState();
    state.SetAttribute("upsampling", 2);
    host.Effect().segments.clear();
    host.Effect().whileSerializing = [&] { std::jthread([&] { host.Process(oddLength); }); };
    host.plugin->LoadState(state);
    EXPECT_THAT(host.Effect().segments, Not(Contains(Pair(oddLength, _))));
}

/**
 * Nobody can process a block while the effect is prepared, so the sound before it stands in. What came in
 * then is heard later all the same.
 */
TEST(NAudioPlugin, SoundsWhileItIsSetUp) {
    TestHost host;
    host.Effect().latency = 400;
    host.plugin->Activate();
    const Samples input = Ramp(4096);
    Samples output;
    const auto play = [&] {
        const auto start = input.begin() + std::ssize(output);
        std::ranges::copy(host.Process({start, start + 64}), std::back_inserter(output));
    };
    while (output.size() < 2048) play();
    host.Effect().whilePreparing = [&] { std::jthread{play}; };
    host.plugin->ResetSound();
    EXPECT_EQ(output.size(), 2112);
    while (output.size() < 4096) play();
    for (int i = 1024; i < 4096; ++i) {
        const bool isFading = i >= 2048 && i < 2112 + 256;
        EXPECT_NEAR(output[i], input[i - 400], isFading ? 600 : 0) << i;
        EXPECT_NEAR(output[i], output[i - 1], 10) << i;
    }

    host.Effect().whilePreparing = [&] { std::jthread([&] { host.Process(4096); }); };
    host.plugin->ResetSound();
    EXPECT_EQ(host.Process(1024).back(), 1) << "after a long time, too";
}

/** Then most set-ups are done before the next one, and nothing of the sound is missed. */
TEST(NAudioPlugin, IsSetUpRightAfterABlock) {
    constexpr int longBlock = 8192;
    TestHost host;
    host.plugin->Activate();
    std::jthread([&] { host.Process(longBlock); });
    const std::size_t before = host.Effect().segments.size();
    std::size_t then = 0;
    host.Effect().whilePreparing = [&] { then = host.Effect().segments.size(); };
    const std::jthread audio([&] {
        NSleep(5);
        host.Process(longBlock);
    });
    host.plugin->ResetSound();
    EXPECT_GT(then, before);
}

TEST(NAudioPlugin, ProcessesTheChannelsOfItsMode) {
    using enum NChannelMode;
    const struct {
        NChannelMode mode;
        float left, right, differenceLeft, differenceRight;
    } cases[] = {
        {LeftAndRight, 2, 1, -2, -1},         {Left, 2, 2, -2, 0},         {Right, 4, 1, 0, -1},
        {Mid, 2.5, 0.5, -1.5, -1.5},          {Side, 3.5, 2.5, -0.5, 0.5}, {MidAndSide, 2, 1, -2, -1},
        {LeftAndInvertedRight, 2, -1, -2, 1}, {Surround, 2, 1, -2, -1}};
    TestHost host;
    host.plugin->SetParameter(0, 0.5);
    for (const auto& [mode, left, right, differenceLeft, differenceRight] : cases) {
        host.plugin->SetProcessingSettings({.channelMode = mode, .surroundEnables = 0});
        for (const bool isDifference : {false, true}) {
            host.plugin->auditionsDifference = isDifference;
            host.ProcessStereo(Samples(512, 4), Samples(512, 2));  // which fades
            const auto [l, r] = host.ProcessStereo(Samples(8, 4), Samples(8, 2));
            EXPECT_THAT(l, Each(FloatNear(isDifference ? differenceLeft : left, 1e-6))) << int(mode);
            EXPECT_THAT(r, Each(FloatNear(isDifference ? differenceRight : right, 1e-6))) << int(mode);
        }
    }
}

TEST(NAudioPlugin, TakesAnyBlocksAndAnySamples) {
    TestHost host, other;
    const Samples input = Ramp(5000);
    Samples output;
    for (int start = 0, length = 1; start < 5000;
         start += length, length = std::min(length * 3, 5000 - start))
        std::ranges::copy(host.Process({&input[start], &input[start] + length}), std::back_inserter(output));
    EXPECT_EQ(output, other.Process(input));

    Samples absurd = {NAN, INFINITY, -INFINITY, 1e30f, 1};
    const auto silence = FloatNear(0, 1e-14);
    EXPECT_THAT(host.Process(absurd), ElementsAre(silence, silence, silence, silence, 1));
}

TEST(NAudioPlugin, ComputesNoSubnormalNumbers) {
    TestHost host;
    host.plugin->SetParameter(0, 1e-30);
    EXPECT_THAT(host.Process(8, 1e-12f), Each(0));
}

TEST(NAudioPlugin, MakesUpForChannelsThatTheHostHasNot) {
    TestHost host;
    Samples left(4, 3), right(4, 7);
    const float* noInputs[8] = {};
    const float* monoInputs[8] = {left.data()};
    float *outputs[8] = {left.data(), right.data()}, *monoOutputs[8] = {left.data()}, *noOutputs[8] = {};

    host.plugin->ProcessBlock({noInputs, noOutputs, 4});
    host.plugin->ProcessBlock({monoInputs, outputs, 4});
    EXPECT_THAT(right, Each(3));
    host.plugin->ProcessBlock({monoInputs, monoOutputs, 4, false});
    EXPECT_THAT(left, Each(6));
    host.plugin->ProcessBlock({noInputs, outputs, 4});
    EXPECT_THAT(left, Each(FloatNear(0, 1e-14)));
}

/** Deferred work looks twice, with a pause. */
static bool HearsOf(const TestHost& host, int latency) {
    for (int wait = 0; wait < 50 && host.reportedLatency != latency; ++wait) NSleep(10);
    return host.reportedLatency == latency;
}

TEST(NAudioPlugin, TellsTheHostItsLatencyAgainWhenItHasChanged) {
    const struct {
        double sampleRate;
        int factor, effectLatency, latency;
    } cases[] = {{44100, 1, 100, 100}, {44100, 4, 0, 384}, {96000, 4, 0, 1536}, {44100, 2, 100, 818}};
    TestHost host;
    for (const auto& [sampleRate, factor, effectLatency, latency] : cases) {
        host.Effect().latency = effectLatency;
        host.plugin->SetSampleRate(sampleRate);
        host.plugin->SetProcessingSettings({.upsamplingFactor = factor});
        host.plugin->InitProcessing();
        EXPECT_EQ(host.plugin->GetLatency(), latency);
        EXPECT_EQ(host.Effect().sampleRate, sampleRate * factor);
    }
    host.Effect().latency = 0;
    host.Process(64);
    EXPECT_TRUE(HearsOf(host, 768));
}

TEST(NAudioPlugin, TellsTheHostEachLatencyOnce) {
    TestHost host;
    host.plugin->Activate();
    host.Effect().latency = 480;
    host.plugin->LoadState(host.plugin->SaveState());
    EXPECT_EQ(host.plugin->GetLatency(), 480);  // a question, which is no report
    EXPECT_TRUE(HearsOf(host, 480));
    EXPECT_EQ(host.reportCount, 1);

    host.isListening = false;
    host.Effect().latency = 100;
    host.Process(64);
    EXPECT_FALSE(HearsOf(host, 100));
    host.isListening = true;
    host.plugin->RequestDeferredWork();
    EXPECT_TRUE(HearsOf(host, 100));

    host.reportedLatency = -1;
    host.plugin->InitProcessing();
    EXPECT_FALSE(HearsOf(host, 100));
    host.plugin->ResetSound();
    EXPECT_TRUE(HearsOf(host, 100));
    EXPECT_EQ(host.reportCount, 3);
}

TEST(NAudioPlugin, NumbersItsParametersForTheHost) {
    TestHost host;
    const NAudioPlugin& plugin = *host.plugin;
    const struct {
        int index;
        NString id;
        NParameterType type;
        double byDefault;
    } cases[] = {{0, "Gain", NParameterType::Number, 1},
                 {1, "Mode", NParameterType::Choice, 0},
                 {2, "Band 1 - Width", NParameterType::Number, 0},
                 {3, "Band 2", NParameterType::Switch, 0},
                 {4, "Band 2 - Width", NParameterType::Number, 0},
                 {5, "Output gain", NParameterType::Number, 0.5},
                 {6, "MIDI controllers - Controller 1 Enabled", NParameterType::Switch, 0},
                 {261, "MIDI note controllers - Note controller 32 MaxValue", NParameterType::Number, 1},
                 {263, "Preset trigger - next", NParameterType::Number, 0},
                 {264, "", NParameterType::None, 0},
                 {-1, "", NParameterType::None, 0}};
    EXPECT_EQ(plugin.GetParameterCount(), 264);
    for (const auto& [index, id, type, byDefault] : cases) {
        EXPECT_EQ(plugin.GetParameterID(index), id);
        EXPECT_EQ(plugin.GetParameterType(index), type);
        EXPECT_EQ(plugin.GetParameterDefaultValue(index), byDefault);
    }
    host.plugin->SetParameter(264, 1);
    EXPECT_EQ(plugin.GetParameterValueNameFrom01(1, 1), "Hard");
    EXPECT_EQ(plugin.ParseParameterValueName(1, "hard"), 1);
    EXPECT_EQ(plugin.ParseParameterValueName(1, "loud"), std::nullopt);
}

TEST(NAudioPlugin, ExchangesDynamicParametersBehindThoseThatHostsSee) {
    static constexpr NParameterDescription late{.name = "Late"};
    NEffectParameter parameter(late);
    NEnvelope envelope;
    envelope.AddBoundaryPoints(0, 1);
    NSpecialParameter object = NMakeEnvelopeParameter("Curve", envelope);

    TestHost host;
    auto& plugin = *host.plugin;
    const int count = plugin.GetParameterCount();
    host.Effect().ExchangeDynamicParameters({&parameter}, {&object});
    EXPECT_EQ(plugin.GetParameterCount(), count);
    EXPECT_EQ(plugin.GetTotalParameterCount(), count + 21);
    EXPECT_EQ(plugin.GetParameterID(count), "Late");

    EXPECT_EQ(plugin.GetParameterID(count + 6), "Curve - Point 2 Y");
    plugin.SetParameter(count + 6, 0.3);
    EXPECT_EQ(plugin.GetParameter(count + 6), 0.3);

    host.Effect().ExchangeDynamicParameters({}, {});
    EXPECT_EQ(plugin.GetTotalParameterCount(), count);
}

TEST(NAudioPlugin, NeitherAllocatesNorWaitsWhileSoundRuns) {
    const struct {
        const char* name;
        NProcessingSettings settings;
        int latency;
    } cases[] = {{"plain", {}, 0},
                 {"delayed", {.channelMode = NChannelMode::Mid}, 480},
                 {"up-sampled", {.upsamplingFactor = 4, .hasAutomaticGain = true}, 100},
                 {"up-sampled fast", {.upsamplingFactor = 2, .hasHighQualityUpsampling = false}, 0}};
    for (const auto& [name, settings, latency] : cases) {
        TestHost host;
        host.Effect().latency = latency;
        host.plugin->SetProcessingSettings(settings);
        host.plugin->InitProcessing();
        host.plugin->midiSlots.areControllersEnabled = true;

        std::array<float, 2048> left{}, right{};
        std::array<float*, 8> channels{left.data(), right.data()};
        const auto play = [&] {
            for (int block = 0; block < 100; ++block) {
                host.Effect().latency = latency > 0 ? latency - block % 7 : 0;
                host.plugin->SetParameter(0, block % 50 / 50.0);
                host.plugin->ProcessMessage(0, std::array<std::uint8_t, 3>{0xB0, 1, 64});
                host.plugin->ProcessBlock({channels.data(), channels.data(), 1 + block * 37 % 2048});
            }
        };
        play();
        std::atomic<bool> isDone = false;
        const std::jthread saving([&] {
            while (!isDone) host.plugin->SaveState();
        });
        EXPECT_EQ(FindRealTimeFaults(play), RealTimeFaults()) << name;
        isDone = true;
    }
}

TEST(NAudioPlugin, KeepsWhatIsSetWhileItSaves) {
    TestHost host;
    NAudioPlugin& plugin = *host.plugin;
    constexpr int controllerValue = 7;
    std::atomic<bool> isDone = false;
    std::jthread saving([&] {
        for (int round = 0; round < 500; ++round) plugin.SaveState();
        isDone = true;
    });
    int lost = 0;
    for (bool isOn = true; !isDone; isOn = !isOn) {
        plugin.isBypassed = isOn;
        plugin.SetParameter(controllerValue, isOn);
        lost += plugin.isBypassed != isOn || plugin.GetParameter(controllerValue) != isOn;
    }
    EXPECT_EQ(lost, 0);
}

TEST(NAudioPlugin, ServesAllThreadsAtOnce) {
    TestHost host;
    NAudioPlugin& plugin = *host.plugin;
    const NXMLItem state = plugin.SaveState();
    std::atomic<bool> isDone = false;
    const auto repeat = [&](auto action) {
        return std::jthread([&isDone, action] {
            for (int round = 0; !isDone; ++round) action(round);
        });
    };
    const std::jthread threads[] = {
        repeat([&](int) { plugin.SaveState(); }), repeat([&](int) { plugin.LoadState(state); }),
        repeat([&](int round) { plugin.SetProcessingSettings({.upsamplingFactor = 1 + round % 2}); }),
        repeat([&](int round) { plugin.SetParameter(round % plugin.GetParameterCount(), round % 10 / 9.0); }),
        repeat([&](int round) {
            plugin.GetLatency();
            plugin.GetHostTailSize();
            plugin.GetParameterValueName(round % plugin.GetParameterCount());
        })};
    constexpr float highest = 1.2F;  // filters overshoot where sound begins and the latency changes
    float outside = 0;
    for (int block = 0; block < 300; ++block) {
        host.Effect().latency = block % 5;
        plugin.ProcessMessage(0, std::array<std::uint8_t, 3>{0x90, 60, 100});
        for (const float sample : host.Process(200))
            if (!(std::abs(sample) <= highest)) outside = sample;
        NSleep(1);
    }
    isDone = true;
    EXPECT_EQ(outside, 0);
}
