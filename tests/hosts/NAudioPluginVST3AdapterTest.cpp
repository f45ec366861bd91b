#include <gmock/gmock.h>

#include "hosts/vst3/NAudioPluginVST3Adapter.h"
#include "hosts/vst3/NPluginFactory.h"
#include "plugin/NPluginConfiguration.h"
#include "tests/hosts/TestProduct.h"
#include "tests/streams/TemporaryFolder.h"

using namespace Steinberg;
using namespace Steinberg::Vst;
using testing::ElementsAre;

/** Points of several parameters, as a host sends them. */
class Changes final : public IParameterChanges {
public:
    struct Queue final : IParamValueQueue {
        Queue(ParamID parameter, std::vector<double> positions)
            : id(parameter), points(std::move(positions)) {}

        ParamID getParameterId() override { return id; }
        int32 getPointCount() override { return static_cast<int32>(points.size()); }
        tresult getPoint(int32 index, int32&, double& value) override {
            if (index < 0 || index >= getPointCount()) return kResultFalse;
            value = points[index];
            return kResultOk;
        }
        tresult addPoint(int32, double, int32&) override { return kResultFalse; }
        tresult queryInterface(const TUID, void**) override { return kNoInterface; }
        uint32 addRef() override { return 1; }
        uint32 release() override { return 1; }

        ParamID id;
        std::vector<double> points;
    };

    explicit Changes(std::vector<Queue> all) : queues(std::move(all)) {}

    int32 getParameterCount() override { return static_cast<int32>(queues.size()); }
    IParamValueQueue* getParameterData(int32 index) override { return &queues[index]; }
    IParamValueQueue* addParameterData(const ParamID&, int32&) override { return nullptr; }
    tresult queryInterface(const TUID, void**) override { return kNoInterface; }
    uint32 addRef() override { return 1; }
    uint32 release() override { return 1; }

    std::vector<Queue> queues;
};

/** Events in and out. */
class Notes final : public IEventList {
public:
    int32 getEventCount() override { return static_cast<int32>(events.size()); }
    tresult getEvent(int32 index, Event& event) override {
        event = events[index];
        return kResultOk;
    }
    tresult addEvent(Event& event) override {
        events.push_back(event);
        return kResultOk;
    }
    tresult queryInterface(const TUID, void**) override { return kNoInterface; }
    uint32 addRef() override { return 1; }
    uint32 release() override { return 1; }

    std::vector<Event> events;
};

class Vst3HostTest : public testing::Test {
protected:
    ~Vst3HostTest() override { EXPECT_EQ(adapter_->release(), 0); }

    static NAudioPluginVST3Adapter* Create() {
        void* created = nullptr;
        EXPECT_EQ(NPluginFactory::Get().createInstance("TarvikfxTestTest", IComponent_iid, &created),
                  kResultOk);
        return static_cast<NAudioPluginVST3Adapter*>(static_cast<IComponent*>(created));
    }

    void Process(int count = 16) {
        std::vector<float> left(count), right(count);
        float* channels[] = {left.data(), right.data()};
        AudioBusBuffers bus;
        bus.numChannels = 2;
        bus.channelBuffers32 = channels;
        Process(bus, bus, count);
    }
    void Process(AudioBusBuffers& input, AudioBusBuffers& output, int count) {
        data_.numSamples = count;
        data_.numInputs = data_.numOutputs = 1;
        data_.inputs = &input;
        data_.outputs = &output;
        EXPECT_EQ(adapter_->process(data_), kResultOk);
        data_ = ProcessData();
    }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    NAudioPluginVST3Adapter* adapter_ = Create();
    ProcessData data_;
};

TEST_F(Vst3HostTest, LearnsWhatThereIs) {
    PFactoryInfo factory;
    EXPECT_EQ(NPluginFactory::Get().getFactoryInfo(&factory), kResultOk);
    EXPECT_STREQ(factory.vendor, "Tarvik");
    EXPECT_EQ(factory.flags, 16);
    PClassInfo2 info;
    EXPECT_EQ(NPluginFactory::Get().getClassInfo2(0, &info), kResultOk);
    EXPECT_STREQ(info.category, "Audio Module Class");
    EXPECT_STREQ(info.subCategories, "Fx|Dynamics");
    EXPECT_STREQ(info.vendor, "");
    EXPECT_NE(NPluginFactory::Get().getClassInfo2(1, &info), kResultOk);
    void* created = &info;
    EXPECT_NE(NPluginFactory::Get().createInstance("TarvikfxNoneNone", IComponent_iid, &created), kResultOk);
    EXPECT_FALSE(created);

    BusInfo bus;
    EXPECT_NE(adapter_->canProcessSampleSize(kSample64), kResultOk);
    EXPECT_EQ(adapter_->getBusCount(kAudio, kInput), 2);
    EXPECT_EQ(adapter_->getBusInfo(kAudio, kInput, 0, bus), kResultOk);
    EXPECT_EQ(bus.flags, BusInfo::kDefaultActive);
    EXPECT_EQ(adapter_->getBusInfo(kAudio, kInput, 1, bus), kResultOk);
    EXPECT_EQ(bus.busType, kAux);
    EXPECT_EQ(adapter_->getBusInfo(kEvent, kOutput, 0, bus), kResultOk);
    EXPECT_EQ(bus.channelCount, 16);
    EXPECT_NE(adapter_->getBusInfo(kAudio, kInput, 2, bus), kResultOk);
    EXPECT_NE(adapter_->getBusInfo(kAudio, 2, 0, bus), kResultOk);
    EXPECT_EQ(adapter_->getParameterCount(), HostedEffect::latest->parameters.size() - 2 + 258 + 131);
    ParameterInfo gain, bypass;
    EXPECT_EQ(adapter_->getParameterInfo(0, gain), kResultOk);
    EXPECT_EQ(gain.flags, ParameterInfo::kCanAutomate);
    EXPECT_EQ(adapter_->getParameterInfo(adapter_->getParameterCount() - 131, bypass), kResultOk);
    EXPECT_EQ(bypass.flags, ParameterInfo::kCanAutomate | ParameterInfo::kIsBypass);
}

TEST_F(Vst3HostTest, ParametersAreAppliedWithAndWithoutSound) {
    constexpr ParamID bypass = 32767, volume = 10007, pitchBend = 10129;
    Changes changes(
        {{0, {0.2, 0.7}}, {bypass, {1}}, {volume, {0.5}}, {pitchBend, {0.25}}, {5000, {1}}, {1, {}}});
    data_.inputParameterChanges = &changes;
    EXPECT_EQ(adapter_->process(data_), kResultOk);
    EXPECT_EQ(adapter_->getParamNormalized(0), 0.7);
    EXPECT_EQ(adapter_->getParamNormalized(bypass), 1);
    String128 text;
    double position = 0;
    EXPECT_EQ(adapter_->getParamStringByValue(bypass, 1, text), kResultOk);
    EXPECT_EQ(adapter_->getParamValueByString(bypass, text, position), kResultOk);
    EXPECT_EQ(position, 1);
    const std::vector<NMIDIEvent>& events = HostedEffect::latest->events;
    ASSERT_EQ(events.size(), 2);
    EXPECT_EQ(events[0].number, 7);
    EXPECT_TRUE(events[0].isOfAnyChannel);
    EXPECT_EQ(events[1].type, NMIDIEvent::Type::PitchBend);
    EXPECT_EQ(events[1].value, -0.5);

    ParamID id = 0;
    EXPECT_EQ(adapter_->getMidiControllerAssignment(0, 3, 7, id), kResultOk);
    EXPECT_EQ(id, volume);
    EXPECT_NE(adapter_->getMidiControllerAssignment(0, 0, 130, id), kResultOk);
}

TEST_F(Vst3HostTest, KeepsPositionsFromHostsWithoutSound) {
    EXPECT_EQ(adapter_->setParamNormalized(0, 0.25), kResultOk);
    EXPECT_EQ(adapter_->getParamNormalized(0), 0.25);
    Changes automation({{0, {0.75}}});
    data_.inputParameterChanges = &automation;
    Process();
    EXPECT_EQ(adapter_->setParamNormalized(0, 0.5), kResultOk);  // what the host's window shows by now
    EXPECT_EQ(adapter_->getParamNormalized(0), 0.75);
    EXPECT_NE(adapter_->setParamNormalized(5000, 0.5), kResultOk);
    EXPECT_EQ(adapter_->setActive(false), kResultOk);
    EXPECT_EQ(adapter_->setParamNormalized(0, 0.5), kResultOk);
    EXPECT_EQ(adapter_->getParamNormalized(0), 0.5);
}

TEST_F(Vst3HostTest, TransportAndNotesReachTheEffect) {
    ProcessContext context{};
    context.state =
        ProcessContext::kPlaying | ProcessContext::kTempoValid | ProcessContext::kProjectTimeMusicValid;
    context.tempo = 120;
    context.projectTimeMusic = 1;
    Event note{}, impossible{};
    note.type = impossible.type = Event::kNoteOnEvent;
    note.sampleOffset = 441;
    note.noteOn = {.channel = 2, .pitch = 60, .tuning = 0, .velocity = 0.5, .length = 0, .noteId = -1};
    impossible.noteOn = {.channel = 99, .pitch = 200, .tuning = 0, .velocity = 1, .length = 0, .noteId = -1};
    Notes in, out;
    in.events = {impossible, note};
    data_.processContext = &context;
    data_.inputEvents = &in;
    data_.outputEvents = &out;
    adapter_->GenerateMIDIEvent(3, {0x91, 60, 127});
    adapter_->GenerateMIDIEvent(3, {0xB0, 7, 127});
    Process();
    EXPECT_TRUE(HostedEffect::latest->lastTransport.isPlaying);
    ASSERT_EQ(HostedEffect::latest->events.size(), 1);
    EXPECT_DOUBLE_EQ(HostedEffect::latest->events[0].position, 1.02);
    ASSERT_EQ(out.events.size(), 1);
    EXPECT_EQ(out.events[0].noteOn.channel, 1);
    EXPECT_EQ(out.events[0].noteOn.velocity, 1);
}

TEST_F(Vst3HostTest, ChoosesTheChannels) {
    SpeakerArrangement mono = SpeakerArr::kMono, stereo = SpeakerArr::kStereo;
    EXPECT_EQ(adapter_->setBusArrangements(&mono, 1, &mono, 1), kResultOk);
    EXPECT_EQ(HostedEffect::latest->channelCount, 1);
    EXPECT_EQ(adapter_->setBusArrangements(&mono, 1, &stereo, 1), kResultOk);
    EXPECT_EQ(HostedEffect::latest->channelCount, 2);
    float sound = 0.5, unused = 0, left = 0, right = 0;
    float *inputs[] = {&sound, &unused}, *outputs[] = {&left, &right};
    AudioBusBuffers in, out;
    in.numChannels = out.numChannels = 2;
    in.channelBuffers32 = inputs;
    out.channelBuffers32 = outputs;
    out.silenceFlags = 3;
    Process(in, out, 1);
    EXPECT_EQ(out.silenceFlags, 0);
    EXPECT_EQ(left, sound);
    EXPECT_EQ(right, sound);

    ProcessSetup setup{kRealtime, kSample32, 512, 44100.5};
    EXPECT_EQ(adapter_->setupProcessing(setup), kResultOk);
    EXPECT_EQ(HostedEffect::latest->sampleRate, 44101);
    HostedEffect::latest->tailSize = -1;
    EXPECT_EQ(adapter_->getTailSamples(), 0xFFFFFFFF);
}

TEST_F(Vst3HostTest, GetsTheChannelsOfEachDirectionThatThereAre) {
    using namespace SpeakerArr;
    constexpr SpeakerArrangement tooMany = k71Music | kSpeakerTfl | kSpeakerTfr;
    const struct {
        bool isSurround;
        SpeakerArrangement atFirst, wanted[2], given[2];
    } cases[] = {{false, kStereo, {kMono, kStereo}, {kMono, kStereo}},
                 {false, kStereo, {k51, kMono}, {kStereo, kMono}},
                 {true, k71Music, {k51, k51}, {k51, k51}},
                 {true, k71Music, {kStereo, tooMany}, {kStereo, k80Music}}};
    for (const auto& [isSurround, atFirst, wanted, given] : cases) {
        NPluginConfiguration::Set(NPluginConfiguration::Switch::Surround, isSurround);
        adapter_->release();
        adapter_ = Create();
        const auto expect = [&](SpeakerArrangement input, SpeakerArrangement output) {
            SpeakerArrangement now[2];
            for (const BusDirection direction : {kInput, kOutput})
                EXPECT_EQ(adapter_->getBusArrangement(direction, 0, now[direction]), kResultOk);
            EXPECT_THAT(now, ElementsAre(input, output));
        };
        expect(atFirst, atFirst);
        SpeakerArrangement input = wanted[kInput], output = wanted[kOutput];
        const bool isPossible = std::ranges::equal(wanted, given);
        EXPECT_EQ(adapter_->setBusArrangements(&input, 1, &output, 1) == kResultOk, isPossible);
        expect(given[kInput], given[kOutput]);
    }
}
