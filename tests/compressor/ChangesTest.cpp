#include <cfenv>
#include <gmock/gmock.h>
#include <ranges>

#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NPluginConfiguration.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "tests/streams/TemporaryFolder.h"

using testing::FloatNear;
using testing::Pointwise;

static constexpr double sampleRate = 48000;

/** A tone of -6 dB, which the compressor takes down to -26 dB. */
class Song {
public:
    Song() {
        plugin.SetSampleRate(sampleRate);
        plugin.Activate();
        SetThreshold(-30);
        Set(NBrevane::Ratio, 20);
        Set(NBrevane::Knee, 0);
    }

    NBrevane& Effect() { return static_cast<NBrevane&>(plugin.EffectHost().Effect()); }

    void Set(NBrevane::Parameter index, double value) {
        NEffectParameter& parameter = Effect()[index];
        plugin.EditParameter(parameter, parameter.PositionOf(value));
    }
    void SetThreshold(double level) { Set(NBrevane::Threshold, std::pow(10, level / 40)); }

    /** What the left output plays, or the right one of a mirrored song. */
    std::vector<float> Play(double seconds) {
        std::vector<float> heard, left(blockSize), right(blockSize);
        while (heard.size() < seconds * sampleRate) {
            for (int i = 0; i < blockSize; ++i, ++time_) {
                left[i] =
                    static_cast<float>(amplitude * std::sin(2 * std::numbers::pi * 441 * time_ / sampleRate));
                right[i] = balance * left[i];
            }
            std::vector<float> others(blockSize, noise);
            float* channels[NAudioBlock::groupStride] = {left.data(), right.data(), others.data(),
                                                         others.data()};
            if (isMirrored) std::swap(channels[0], channels[1]);
            plugin.ProcessBlock({channels, channels, blockSize});
            heard.insert(heard.end(), left.begin(), left.end());
        }
        return heard;
    }

    NTarvikAudioEffectPlugin plugin{"NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface};
    int blockSize = 64;
    double amplitude = 0.5;
    float balance = 0.7f;  // how loud the right channel is beside the left one
    bool isMirrored = false;
    float noise = 0;  // in two more channels, where surround is on

private:
    int time_ = 0;
};

using Change = void (*)(Song& song);

template <auto edit> static void EditProcessing(Song& song) { song.plugin.EditProcessingSettings(edit); }
template <int factor, bool isHighQuality = true>
static constexpr Change upSample = EditProcessing<[](NProcessingSettings& settings) {
    settings.upsamplingFactor = factor;
    settings.hasHighQualityUpsampling = isHighQuality;
}>;
template <NChannelMode mode>
static constexpr Change useMode =
    EditProcessing<[](NProcessingSettings& settings) { settings.channelMode = mode; }>;
static constexpr Change switchAutomaticGain = EditProcessing<[](NProcessingSettings& settings) {
    settings.hasAutomaticGain = !settings.hasAutomaticGain;
}>;

static void Nothing(Song&) {}
static void OpenEditor(Song& song) {
    song.plugin.EffectHost().CallEffect(NEffectOpcode::CreateEditorContents);
}
static void Reset(Song& song) { song.plugin.ResetSound(); }
static void Bypass(Song& song) { song.plugin.isBypassed = !song.plugin.isBypassed; }
static void HearDifference(Song& song) { song.plugin.auditionsDifference = !song.plugin.auditionsDifference; }
static void LookAhead(Song& song) {
    song.Effect().looksAhead = !song.Effect().looksAhead;
    song.Effect().ApplyAndNotifyHost();
}
static void LookAheadInDifference(Song& song) {
    LookAhead(song);
    HearDifference(song);
}
static void EditSideChain(Song& song, void (*edit)(NSideChainFilter& filter)) {
    {
        const NScopedLock guard(song.Effect().Lock());
        edit(song.Effect().Processor().options.sideChain);
        song.Effect().UpdateSideChain();
    }
    song.Effect().ApplyAndNotifyHost();
}
template <int frequency> static void Listen(Song& song) {
    EditSideChain(song, [](auto& filter) {
        filter.isEqualized = true;
        filter.equalizer.listening = {frequency, 0.5};
    });
}
static void ListenNoMore(Song& song) {
    EditSideChain(song, [](auto& filter) { filter.equalizer.listening = {}; });
}
template <int level> static void SetThreshold(Song& song) { song.SetThreshold(level); }
template <int gain> static void SetInputGain(Song& song) { song.Set(NBrevane::Gain, gain); }
static void LimitLoudInput(Song& song) {
    SetInputGain<24>(song);
    song.Set(NBrevane::Attack, 0.0001);
    song.Set(NBrevane::RMSLength, 0);
}
template <int gain> static void SetOutputGain(Song& song) { song.Set(NBrevane::GainOut, gain); }
template <int time> static void SetAttack(Song& song) { song.Set(NBrevane::Attack, time / 1000.0); }
template <int length> static void SetRMSLength(Song& song) { song.Set(NBrevane::RMSLength, length / 1000.0); }
template <int slot> static void SelectSlot(Song& song) { song.plugin.SelectSlot(slot); }
static void LoadOtherState(Song& song) {
    NXMLItem state = song.plugin.SaveState();
    state.SetAttribute("upsampling", 4);
    state.SetAttribute("ChannelMode", "Mono");
    song.plugin.LoadState(state);
}

static constexpr struct {
    const char* name;
    Change change;
    Change before = Nothing;
    bool isAudition = false;  // of another sound: automatic gain has to find its loudness first
} changes[] = {
    {"!", Reset},
    {"! with up-sampling", Reset, upSample<4>},
    {"2x", upSample<2>},
    {"16x", upSample<16>},
    {"4x without latency", upSample<4, false>},
    {"better 4x", upSample<4>, upSample<4, false>},
    {"back to 1x", upSample<1>, upSample<4>},
    {"left", useMode<NChannelMode::Left>},
    {"right", useMode<NChannelMode::Right>},
    {"mid", useMode<NChannelMode::Mid>},
    {"side", useMode<NChannelMode::Side>},
    {"mid and side", useMode<NChannelMode::MidAndSide>},
    {"back to left and right", useMode<NChannelMode::LeftAndRight>, useMode<NChannelMode::Side>},
    {"AGC", switchAutomaticGain},
    {"bypass", Bypass},
    {"bypass off", Bypass, Bypass},
    {"Diff", HearDifference, Nothing, true},
    {"Diff off", HearDifference, HearDifference, true},
    {"look-ahead", LookAhead},
    {"look-ahead off", LookAhead, LookAhead},
    {"look-ahead by less", SetAttack<2>, LookAhead},
    {"look-ahead by less in Diff", SetAttack<2>, LookAheadInDifference, true},
    {"RMS", SetRMSLength<100>, SetRMSLength<0>},
    {"listening to silence", Listen<5000>, Nothing, true},
    {"listening to the tone", Listen<441>, Listen<600>, true},
    {"listening no more", ListenNoMore, Listen<441>, true},
    {"listening to silence no more", ListenNoMore, Listen<5000>, true},
    {"threshold up", SetThreshold<-6>},
    {"threshold down", SetThreshold<-30>, SetThreshold<-6>},
    {"threshold up and 2x",
     [](Song& song) {
         song.SetThreshold(-6);
         upSample<2>(song);
     }},
    {"input gain up", SetInputGain<12>},
    {"input gain down", SetInputGain<-12>},
    {"input gain of a limiter", SetInputGain<0>, LimitLoudInput},
    {"output gain", SetOutputGain<12>},
    {"B", SelectSlot<1>},
    {"A", SelectSlot<0>, SelectSlot<1>},
    {"A while automation runs",
     [](Song& song) {
         SelectSlot<0>(song);
         song.Set(NBrevane::Release, 0.11);
     },
     SelectSlot<1>},
    {"a state", LoadOtherState},
};

static double ToDb(double ratio) { return 20 * std::log10(ratio); }

/** What ears notice. */
struct Impression {
    explicit Impression(std::span<const float> sound) {
        for (std::size_t i = 1; i < sound.size(); ++i) {
            peak = std::max(peak, std::abs(sound[i]));
            steepest = std::max(steepest, std::abs(sound[i] - sound[i - 1]));
        }
    }
    float peak = 0;
    float steepest = 0;  // step between two samples
};

/** The longest time for which sound stays far below a level. */
static int FindLongestGap(std::span<const float> sound, float level) {
    int gap = 0, longest = 0;
    for (const float sample : sound) {
        gap = std::abs(sample) < 0.15f * level ? gap + 1 : 0;
        longest = std::max(longest, gap);
    }
    return longest;
}

/** No change is louder or sharper than both the sound before it and the one after it, nor interrupts them. */
TEST(Changes, AreHeardWithoutBurstsGapsAndClicks) {
    for (const bool hasAutomaticGain : {false, true})
        for (const auto& [name, change, prepare, isAudition] : changes) {
            SCOPED_TRACE(hasAutomaticGain ? "AGC" : "");
            Song song;
            if (hasAutomaticGain) switchAutomaticGain(song);
            prepare(song);
            song.Play(4);
            const Impression before(song.Play(0.1));
            change(song);
            const std::vector<float> sound = song.Play(4);
            const Impression after(song.Play(0.1)), during(sound);
            EXPECT_LT(ToDb(during.peak / std::max(before.peak, after.peak)), 1) << name;
            EXPECT_LT(ToDb(during.steepest / std::max(before.steepest, after.steepest)), 1) << name;
            if (isAudition && hasAutomaticGain) continue;
            EXPECT_LE(FindLongestGap(sound, std::min(before.peak, after.peak)), 64) << name;
        }
}

TEST(Changes, OfOneChannelLeaveTheOtherAsLoud) {
    for (const Change setUp : {Change(Nothing), upSample<2>}) {
        Song song;
        useMode<NChannelMode::Right>(song);
        switchAutomaticGain(song);
        song.Play(4);
        const Impression before(song.Play(0.1));
        song.SetThreshold(0);
        setUp(song);
        for (int i = 0; i < 20; ++i)
            EXPECT_NEAR(ToDb(Impression(song.Play(0.1)).peak / before.peak), 0, 2) << i;
    }
}

/** The next hit is 3 dB louder at most: the left channel then has nearly all the power of both. */
TEST(Changes, OfOneChannelInAPauseMakeNoBurst) {
    Song song;
    useMode<NChannelMode::Left>(song);
    switchAutomaticGain(song);
    song.Play(3);
    song.amplitude = 0.05;
    song.Play(2);
    song.amplitude = 0;
    song.Play(1);
    SetOutputGain<18>(song);
    song.Play(2);
    song.amplitude = 0.05;
    EXPECT_LT(ToDb(Impression(song.Play(0.2)).peak / song.amplitude), 4);
}

TEST(Changes, OfTheSidesSoundTheSameOnTheLeftAndOnTheRight) {
    const auto play = [](bool isMirrored) {
        Song song;
        song.balance = 0;
        song.isMirrored = isMirrored;
        useMode<NChannelMode::Side>(song);
        switchAutomaticGain(song);
        song.Play(4);
        SetOutputGain<12>(song);
        return song.Play(0.5);
    };
    EXPECT_THAT(play(true), Pointwise(FloatNear(0.001f), play(false)));
}

/** Plug-ins have 8 channels then. */
struct SurroundIsOn {
    SurroundIsOn() {
        setenv("XDG_DATA_HOME", (data / "").c_str(), 1);
        module = NEnsureModule();
        NPluginConfiguration::Set(NPluginConfiguration::Switch::Surround, true);
    }

    TemporaryFolder data;
    NModuleHold module;
};

/** With automatic gain. */
static void CompressInSurround(Song& song, std::bitset<8> channels) {
    song.plugin.EditProcessingSettings([&](NProcessingSettings& settings) {
        settings = {
            .channelMode = NChannelMode::Surround, .surroundEnables = channels, .hasAutomaticGain = true};
    });
}

/** From the left channel of a surround track to the right one. */
TEST(Changes, OfTheCompressedChannelsKeepTheLoudness) {
    const SurroundIsOn surround;
    Song song;
    CompressInSurround(song, 0b01);
    song.Play(4);
    CompressInSurround(song, 0b10);
    song.Play(0.05);
    const Impression soon(song.Play(0.05));
    song.Play(2);
    EXPECT_NEAR(ToDb(soon.peak / Impression(song.Play(0.05)).peak), 0, 1.5);
}

/** Hosts may give a stereo track to 8 channels, of which the others are as good as silent. */
TEST(Changes, KeepTheLoudnessOfStereoInSurround) {
    const SurroundIsOn surround;
    for (const int compressed : {0b0011, 0b1100}) {
        Song song;
        song.noise = 0.0009f;
        CompressInSurround(song, compressed);
        song.SetThreshold(0);
        song.Play(4);
        for (const Change change : {SetThreshold<-30>, SetOutputGain<12>}) {
            change(song);
            for (int i = 0; i < 20; ++i)
                EXPECT_NEAR(ToDb(Impression(song.Play(0.05)).peak / song.amplitude), 0, 0.5)
                    << compressed << " " << i;
        }
    }
}

/** Songs are mostly exported in longer blocks than they are heard in. */
TEST(Changes, SoundTheSameInShortAndLongBlocks) {
    const auto play = [](int blockSize, bool hasAutomaticGain, Change prepare, Change change) {
        Song song;
        song.blockSize = blockSize;
        if (hasAutomaticGain) switchAutomaticGain(song);
        prepare(song);
        song.Play(2.56);
        change(song);
        return song.Play(0.32);
    };
    for (const bool hasAutomaticGain : {false, true})
        for (const auto& [name, change, prepare, isAudition] : changes)
            EXPECT_THAT(play(1024, hasAutomaticGain, prepare, change),
                        Pointwise(FloatNear(0.002f), play(64, hasAutomaticGain, prepare, change)))
                << name << (hasAutomaticGain ? " with AGC" : "");
}

/** The dry sound comes at once as late as the processed one, which is the same here. */
TEST(Changes, BypassOfACompressorThatDoesNothingIsNotHeard) {
    Song song, bypassed;
    for (Song* each : {&song, &bypassed}) {
        each->SetThreshold(0);
        each->Play(1);
        LookAhead(*each);
        each->Play(1);
    }
    Bypass(bypassed);
    const std::vector<float> expected = song.Play(0.1), heard = bypassed.Play(0.1);
    for (std::size_t i = 0; i < heard.size(); ++i) ASSERT_NEAR(heard[i], expected[i], 1e-5) << i;
}

/** Another plug-in may send anything once. "!" is there to get the sound back. */
TEST(Changes, ResetBringsSoundBackThatBrokenSamplesHaveMuted) {
    Song song;
    song.Set(NBrevane::Release, 1);
    song.Play(1);
    const Impression before(song.Play(0.1));
    std::array<float, 4800> broken;
    broken.fill(5e4f);
    float* channels[NAudioBlock::groupStride] = {broken.data(), broken.data()};
    song.plugin.ProcessBlock({channels, channels, 4800});
    song.Play(0.3);
    Reset(song);
    song.Play(2);
    EXPECT_GT(Impression(song.Play(0.1)).peak, 0.5f * before.peak);
}

static void PlayBrokenSamples(Song& song) {
    const double before = std::exchange(song.amplitude, 9e4);
    song.Play(0.001);
    song.amplitude = before;
}

TEST(Changes, OutputGainIsFoundWhateverElseIsHeard) {
    for (const Change change : {HearDifference, Bypass, Listen<5000>, SetOutputGain<10>, PlayBrokenSamples}) {
        Song song;
        OpenEditor(song);
        switchAutomaticGain(song);
        song.Play(2);
        change(song);
        song.Play(2);
        song.plugin.TakeAutomaticGain();
        EXPECT_NEAR(song.Effect()[NBrevane::GainOut].Get(), 20.5, 1);
    }
}

/** The tone loses 20 dB, of which neither dry sound nor channels that pass by the effect tell anything. */
TEST(Changes, OutputGainMakesUpForWhatTheCompressorTakes) {
    for (const Change useSomeMode : {Change(Nothing), useMode<NChannelMode::Left>, upSample<4>}) {
        for (const double mix : {1.0, 0.5, 0.01}) {
            Song song;
            OpenEditor(song);
            song.Set(NBrevane::DryWet, mix);
            useSomeMode(song);
            switchAutomaticGain(song);
            song.Play(4);
            for (int times = 0; times < 2; ++times) {
                song.plugin.TakeAutomaticGain();
                EXPECT_NEAR(song.Effect()[NBrevane::GainOut].Get(), 20.5, 1) << mix;
            }
            switchAutomaticGain(song);
            song.Play(1);
            EXPECT_NEAR(ToDb(Impression(song.Play(0.1)).peak / song.amplitude), 0, 0.5) << mix;
        }
    }
}

/** Hits, of which the last one is some time ago. Between them, one change follows another. */
static double FindOutputGainOfHits(Change changeForHit, Change changeBetween) {
    Song song;
    OpenEditor(song);
    switchAutomaticGain(song);
    for (int i = 0; i < 40; ++i) {
        song.amplitude = i % 10 == 0 ? 0.5 : 0.003;
        (i % 2 == 0 ? changeForHit : changeBetween)(song);
        song.Play(0.1);
    }
    song.plugin.TakeAutomaticGain();
    return song.Effect()[NBrevane::GainOut].Get();
}

TEST(Changes, OutputGainIsFoundWhileAutomationRuns) {
    const double expected = FindOutputGainOfHits(Nothing, Nothing);
    EXPECT_NEAR(FindOutputGainOfHits(SetThreshold<-30>, SetThreshold<-31>), expected, 0.5);
    EXPECT_NEAR(FindOutputGainOfHits(SetInputGain<0>, SetInputGain<6>), expected, 0.5);
}

/** Some hosts let no sound through while the song stands still. */
TEST(Changes, OutputGainDoesNotMixUpWhatWasHeardWithANewMix) {
    for (const bool isApplied : {false, true}) {
        Song song;
        OpenEditor(song);
        switchAutomaticGain(song);
        song.Play(4);
        song.Set(NBrevane::DryWet, 0.75);
        if (isApplied) song.Effect().ApplyAndNotifyHost();
        song.plugin.TakeAutomaticGain();
        switchAutomaticGain(song);
        song.Play(1);
        EXPECT_LT(ToDb(Impression(song.Play(0.1)).peak / song.amplitude), 0.5) << isApplied;
    }
}

/** A set-up lets the latest sound run through the effect again, where its detectors need time to settle. */
TEST(Changes, MetersShowNothingThatNobodyHears) {
    Song song;
    OpenEditor(song);
    useMode<NChannelMode::Side>(song);
    song.Play(1);
    useMode<NChannelMode::LeftAndRight>(song);
    song.Play(1);
    const float peak = Impression(song.Play(0.1)).peak;
    EXPECT_NEAR(song.Effect().Meters()->output.Maximum(), peak, 0.01 * peak);
}

/** While automation runs, integrated loudness could never be measured otherwise. */
TEST(Changes, MetersBeginAnewForUsersOnly) {
    Song song;
    OpenEditor(song);
    song.Play(0.1);
    const NLevelMeter& output = song.Effect().Meters()->output;
    const double highest = output.Maximum();
    const int threshold = song.plugin.FindParameter(song.Effect()[NBrevane::Threshold]);
    song.plugin.SetParameter(threshold, 0.1);
    song.Play(0.1);
    EXPECT_EQ(output.Maximum(), highest);
    song.plugin.EditParameter(threshold, 0.2);
    song.Play(0.1);
    EXPECT_LT(output.Maximum(), highest);

    NXMLItem preset;
    song.plugin.StoreSettings(NSaveTo(preset));
    preset.SetAttribute("LookAhead", 1);  // which is no parameter
    song.amplitude = 0.001;
    song.plugin.EditSettings([&] { song.plugin.StoreSettings(NLoadFrom(preset)); });
    song.Play(0.1);
    EXPECT_LT(output.Maximum(), 0.01);
}

/** A set-up lets the latest sound run through the effect again, on a thread of the host. */
TEST(Changes, EndNoHostThatTrapsDivisionsByZero) {
    Song song;
    switchAutomaticGain(song);
    song.Play(3);
    song.SetThreshold(-6);
    feenableexcept(FE_DIVBYZERO);
    Reset(song);
    fedisableexcept(FE_DIVBYZERO);
}

/** Hosts may start anew each time that somebody presses Play. */
TEST(Changes, AutomaticGainComesBackSoonAndGently) {
    Song song;
    switchAutomaticGain(song);
    song.Play(4);
    const Impression before(song.Play(0.1));
    song.plugin.Activate();
    std::vector<double> levels;
    for (int i = 0; i < 100; ++i) levels.push_back(ToDb(Impression(song.Play(0.01)).peak / before.peak));
    EXPECT_LT(std::ranges::max(levels), 0.5);
    EXPECT_GT(std::ranges::min(levels | std::views::drop(50)), -0.5);
    for (int i = 5; i < 100; ++i) EXPECT_LT(levels[i] - levels[i - 1], 1) << i;
}

/** Hosts may send values together with the first block, also such as have not changed. */
TEST(Changes, AutomaticGainStartsAlikeWhateverTheHostSends) {
    std::vector<float> heard[2];
    for (const bool isAutomated : {false, true}) {
        Song song;
        switchAutomaticGain(song);
        song.Play(0.1);
        song.plugin.Activate();
        if (isAutomated) song.SetThreshold(-30);
        for (int hit = 0; hit < 8; ++hit) {
            song.amplitude = hit % 2 == 0 ? 0.5 : 0.05;
            std::ranges::copy(song.Play(0.1), std::back_inserter(heard[isAutomated]));
        }
    }
    EXPECT_EQ(heard[0], heard[1]);
}

/** Somebody stops the song, turns a knob, and presses Play. */
TEST(Changes, AutomaticGainKeepsTheLoudnessFromStopToPlay) {
    for (const int blockSize : {64, 256, 1024}) {
        Song song;
        song.blockSize = blockSize;
        switchAutomaticGain(song);
        song.Play(4);
        const float before = Impression(song.Play(0.1)).peak;
        song.amplitude = 0;
        song.Play(1);
        song.SetThreshold(-6);
        song.Play(1);
        song.amplitude = 0.5;
        for (int i = 0; i < 20; ++i)
            ASSERT_NEAR(ToDb(Impression(song.Play(0.02)).peak / before), 0, 1) << blockSize << ", " << i;
    }
}

TEST(Changes, AutomaticGainLetsNoFirstHitBurstAfterStop) {
    Song song;
    const auto hit = [&song] {
        song.amplitude = 0.5;
        const float peak = Impression(song.Play(0.1)).peak;
        song.amplitude = 0;
        song.Play(0.4);
        return peak;
    };
    switchAutomaticGain(song);
    for (int i = 0; i < 12; ++i) hit();
    song.Play(1);
    song.SetThreshold(-4);
    song.Play(1);
    const float first = hit();
    for (int i = 0; i < 12; ++i) hit();
    EXPECT_LT(ToDb(first / hit()), 4);
}

/** As when somebody compares two presets of the host. */
TEST(Changes, AutomaticGainKeepsTheLoudnessThroughStates) {
    Song song;
    switchAutomaticGain(song);
    const NXMLItem compressed = song.plugin.SaveState();
    song.SetThreshold(0);
    upSample<2>(song);
    const NXMLItem uncompressed = song.plugin.SaveState();
    song.Play(4);
    for (const NXMLItem& state : {compressed, uncompressed, compressed, uncompressed}) {
        song.plugin.LoadState(state);
        for (int i = 0; i < 20; ++i)
            ASSERT_NEAR(ToDb(Impression(song.Play(0.05)).peak / song.amplitude), 0, 0.5) << i;
    }
}

TEST(Changes, PartsThatOneListensToAreNoLouderThanTheSong) {
    Song song;
    song.Play(1);
    const Impression whole(song.Play(0.1));
    Listen<441>(song);
    song.Play(1);
    EXPECT_NEAR(Impression(song.Play(0.1)).peak, whole.peak, 0.1 * whole.peak);
}
