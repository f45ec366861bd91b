#include <cmath>
#include <gmock/gmock.h>

#include "hosts/vst2/NAudioPluginVSTAdapter.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "tests/hosts/TestEditor.h"
#include "tests/hosts/TestProduct.h"
#include "tests/streams/TemporaryFolder.h"

using testing::ElementsAre;
using Vst2::EffectOpcode;
using Vst2::HostOpcode;

NBREVANE_EXPORT Vst2::AEffect* VSTPluginMain(Vst2::HostCallback host);

/** A host of the VST 2.4 kind. It sends back each parameter that it hears of, as some do. */
class Vst2HostTest : public testing::Test {
protected:
    Vst2HostTest() {
        automation_.clear();
        sentNotes_.clear();
        touches_.clear();
        sizeRequests_ = 0;
        hasHeardOfLatency_ = false;
        closesEditorAfterTouch_ = false;
    }
    ~Vst2HostTest() override { Close(); }

    void Open(int version = 2400) {
        Close();
        version_ = version;
        effect_ = VSTPluginMain(Answer);
    }
    void Close() {
        if (effect_) Ask(EffectOpcode::Close);
        effect_ = nullptr;
    }
    std::intptr_t Ask(EffectOpcode opcode, int index = 0, std::intptr_t value = 0, void* pointer = nullptr,
                      float option = 0) {
        return effect_->dispatcher(effect_, opcode, index, value, pointer, option);
    }
    Vst2::NAudioPluginVSTAdapter& Adapter() {
        return *static_cast<Vst2::NAudioPluginVSTAdapter*>(effect_->object);
    }
    void Process(int count = 16) {
        std::vector<float> samples(count);
        std::vector<float*> channels(16, samples.data());
        effect_->processReplacing(effect_, channels.data(), channels.data(), count);
    }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    Vst2::AEffect* effect_ = nullptr;

    static inline int version_;
    static inline Vst2::TimeInfo time_;
    static inline std::vector<std::pair<int, float>> automation_;
    static inline std::vector<int> sentNotes_;
    static inline std::vector<int> touches_;  // their opcodes
    static inline int sizeRequests_;
    static inline std::atomic<bool> hasHeardOfLatency_;
    static inline bool closesEditorAfterTouch_;

private:
    static std::intptr_t Answer(Vst2::AEffect* effect, HostOpcode opcode, std::int32_t index, std::intptr_t,
                                void* pointer, float option) {
        switch (opcode) {
            case HostOpcode::GetVersion:
                return version_;
            case HostOpcode::GetTime:
                return reinterpret_cast<std::intptr_t>(&time_);
            case HostOpcode::GetTempo:
            case HostOpcode::BeginEdit:
            case HostOpcode::EndEdit:
                touches_.push_back(static_cast<int>(opcode));
                if (opcode == HostOpcode::EndEdit && closesEditorAfterTouch_)
                    effect->dispatcher(effect, EffectOpcode::CloseEditor, 0, 0, nullptr, 0);
                return 0;
            case HostOpcode::IOChanged:
                hasHeardOfLatency_ = true;
                return 1;
            case HostOpcode::SizeWindow:
                ++sizeRequests_;
                return 1;
            case HostOpcode::Automate:
                touches_.push_back(0);
                automation_.emplace_back(index, option);
                effect->setParameter(effect, index, 0);
                return 0;
            case HostOpcode::ProcessEvents: {
                const auto& events = *static_cast<const Vst2::Events*>(pointer);
                for (int i = 0; i < events.numEvents; ++i)
                    sentNotes_.push_back(events.events[i]->midiData[1]);
                return 1;
            }
            default:
                return 0;
        }
    }
};

TEST_F(Vst2HostTest, GetsAnEffectIfItTellsItsVersion) {
    Open(0);
    EXPECT_FALSE(effect_);
    EXPECT_FALSE(VSTPluginMain(nullptr));
    Open();
    EXPECT_EQ(effect_->magic, 0x56737450);
    EXPECT_EQ(effect_->uniqueID, 0x54657374);
    EXPECT_EQ(effect_->numInputs, 4);
    EXPECT_EQ(effect_->numOutputs, 2);
    EXPECT_EQ(effect_->flags, 0x31) << "an editor, replacing, and states in one piece";
    EXPECT_TRUE(Ask(EffectOpcode::CanBeAutomated, 0));
    EXPECT_EQ(Ask(EffectOpcode::GetProtocolVersion), 2400);
    const auto canDo = [&](const char* ability) {
        return Ask(EffectOpcode::CanDo, 0, 0, const_cast<char*>(ability));
    };
    EXPECT_EQ(canDo("receiveVstMidiEvent"), 1);
    EXPECT_EQ(canDo("sendVstMidiEvent"), 1);
    EXPECT_EQ(canDo("bypass"), -1);
    EXPECT_EQ(canDo("offline"), 0);
    char program[] = "left over";
    Ask(EffectOpcode::GetProgramName, 0, 0, program);
    EXPECT_STREQ(program, "");
}

TEST_F(Vst2HostTest, ItsTransportReachesTheEffect) {
    Open();
    const auto play = [&](double position) {
        time_.ppqPos = position;
        Process();
        return HostedEffect::latest->lastTransport;
    };
    time_ = {.tempo = 90,
             .barStartPos = 3.3,
             .cycleStartPos = 4,
             .cycleEndPos = 4,
             .timeSigNumerator = 6,
             .timeSigDenominator = 8};
    EXPECT_FALSE(play(16).isPlaying);
    time_.flags = Vst2::TimeInfo::isPlaying;
    EXPECT_FALSE(play(16).isPlaying);  // it has jumped there
    const NTransport transport = play(16.1);
    EXPECT_TRUE(transport.isPlaying);
    EXPECT_EQ(transport.tempo, 90);
    EXPECT_EQ(transport.numerator, 6);
    EXPECT_EQ(transport.barStart, 3.5);
    EXPECT_EQ(transport.cycleStart, -1);
}

TEST_F(Vst2HostTest, MIDIGoesBothWays) {
    Open();
    Vst2::MIDIEvent note{.deltaFrames = 5, .midiData = {0x90, 60, 127}}, other{.type = 6};
    std::intptr_t list[] = {2, 0, reinterpret_cast<std::intptr_t>(&other),
                            reinterpret_cast<std::intptr_t>(&note)};
    EXPECT_EQ(Ask(EffectOpcode::ProcessEvents, 0, 0, list), 1);
    ASSERT_EQ(HostedEffect::latest->events.size(), 1);
    EXPECT_EQ(HostedEffect::latest->events[0].number, 60);
    EXPECT_EQ(HostedEffect::latest->events[0].sampleOffset, 5);

    for (const std::uint8_t pitch : {1, 2, 3}) Adapter().GenerateMIDIEvent(0, {0x90, pitch, 100});
    Process();
    Process();
    EXPECT_THAT(sentNotes_, ElementsAre(1, 2, 3));
}

TEST_F(Vst2HostTest, HearsOfChangesWithoutAnEcho) {
    Open();
    effect_->setParameter(effect_, 0, 0.75);
    Adapter().BeginTouch(0);
    Adapter().SendAutomation(0, 0.75);
    Adapter().EndTouch(0);
    EXPECT_THAT(touches_, ElementsAre(10, 43, 10, 0, 10, 44)) << "Ardour needs the tempo before each";
    EXPECT_THAT(automation_, ElementsAre(std::pair(0, 0.75f)));
    EXPECT_EQ(effect_->getParameter(effect_, 0), 0.75);
    Adapter().ReportNewState();
    EXPECT_EQ(automation_.back(), std::pair(effect_->numParams - 4, 0.0f)) << "hardly any song automates it";
}

TEST_F(Vst2HostTest, FindsTheLatencyOfAStateThatItHasLoaded) {
    Open();
    const std::atomic_ref latency(effect_->initialDelay);  // which a thread of the plug-in also stores
    EXPECT_EQ(latency.load(), 0);
    void* chunk = nullptr;
    const std::intptr_t size = Ask(EffectOpcode::GetChunk, 0, 0, &chunk);
    HostedEffect::latest->latency = 480;
    Ask(EffectOpcode::SetChunk, 0, size, chunk);
    EXPECT_EQ(latency.load(), 480);
    for (int wait = 0; wait < 300 && !hasHeardOfLatency_; ++wait) NSleep(10);
    EXPECT_TRUE(hasHeardOfLatency_);
}

TEST_F(Vst2HostTest, ChoosesTheChannels) {
    Open();
    Vst2::SpeakerArrangement mono{}, surround{};
    mono.numChannels = 1;
    surround.numChannels = 6;
    const auto arrange = [&](Vst2::SpeakerArrangement& input, Vst2::SpeakerArrangement& output) {
        return Ask(EffectOpcode::SetSpeakerArrangement, 0, reinterpret_cast<std::intptr_t>(&input), &output);
    };
    EXPECT_FALSE(arrange(mono, surround));
    EXPECT_EQ(HostedEffect::latest->channelCount, 2);
    EXPECT_TRUE(arrange(mono, mono));
    EXPECT_EQ(HostedEffect::latest->channelCount, 1);

    Vst2::SpeakerArrangement stereo{};
    stereo.numChannels = 2;
    EXPECT_TRUE(arrange(mono, stereo));
    float sound = 0.5, unused = 0.1f, left = 0, right = 0;
    float *inputs[] = {&sound, &unused, &unused, &unused}, *outputs[] = {&left, &right};
    effect_->processReplacing(effect_, inputs, outputs, 1);
    EXPECT_EQ(left, sound);
    EXPECT_EQ(right, sound);

    Ask(EffectOpcode::SetSampleRate, 0, 0, nullptr, 96000);
    Ask(EffectOpcode::SetSampleRate, 0, 0, nullptr, 50);
    EXPECT_EQ(HostedEffect::latest->sampleRate, 96000);
}

TEST_F(Vst2HostTest, IsNotResizedByAThreadOfOursButMayCloseTheEditorThere) {
    MemoryScreen& screen = MemoryScreen::Use();
    Open();
    closesEditorAfterTouch_ = true;
    EXPECT_TRUE(Ask(EffectOpcode::OpenEditor, 0, 0, reinterpret_cast<void*>(1)));
    TestEditor& editor = *TestEditor::latest;
    const auto click = [&](NControl& button, const std::function<bool()>& hasWorked) {
        {
            const GuiLock guard;
            screen.Advance(1000);
            screen.Click(button.GetWindowOrigin() + NPoint{5, 5});
        }
        bool isDone = false;
        for (int wait = 0; wait < 500 && !isDone; ++wait) {  // without EditorIdle
            NSleep(10);
            const GuiLock guard;
            isDone = hasWorked();
        }
        EXPECT_TRUE(isDone);
    };
    const NSize before = editor.GetSize();
    click(editor.larger, [&] { return editor.GetSize() == before + NSize{50, 50}; });
    EXPECT_EQ(sizeRequests_, 0);
    click(editor.softer, [&] { return !editor.IsWindowVisible(); });
    while (!Ask(EffectOpcode::CloseEditor)) NSleep(1);  // until the host has answered that thread
}
