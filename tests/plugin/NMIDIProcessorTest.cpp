#include <gmock/gmock.h>

#include "plugin/NMIDIProcessor.h"

using enum NMIDIEvent::Type;

/** Notes all that is played. */
class Listener final : public NMIDIProcessor, public NMIDIListener {
public:
    Listener() { AddListener(*this); }
    void ProcessMIDI(const NMIDIEvent& event) override { events.push_back(event); }

    NMIDIEvent Play(std::initializer_list<std::uint8_t> message) {
        events.clear();
        ProcessMessage(10, std::vector(message));
        return events.empty() ? NMIDIEvent{.number = -1} : events.back();
    }

    std::vector<NMIDIEvent> events;
};

TEST(NMIDIProcessor, ReadsMessages) {
    const struct {
        std::initializer_list<std::uint8_t> message;
        NMIDIEvent::Type type;
        int channel, number;
        double value;
    } cases[] = {
        {{0x93, 60, 127}, Note, 3, 60, 126 / 127.0},
        {{0xA0, 61, 127}, Aftertouch, 0, 61, 1},
        {{0xB1, 7, 127}, Controller, 1, 7, 1},
        {{0xC0, 5}, ProgramChange, 0, 5, 0},
        {{0xD0, 127}, Aftertouch, 0, NMIDIEvent::wholeChannel, 1},
        {{0xE0, 0, 0}, PitchBend, 0, 0, -1},
        {{0xE0, 127, 127}, PitchBend, 0, 127, 1},
        {{0xB1}, Controller, 1, 0, 0},
    };
    Listener listener;
    for (const auto& [message, type, channel, number, value] : cases) {
        const NMIDIEvent event = listener.Play(message);
        EXPECT_EQ(event.type, type);
        EXPECT_EQ(event.channel, channel);
        EXPECT_EQ(event.number, number);
        EXPECT_DOUBLE_EQ(event.value, value);
    }
    EXPECT_EQ(listener.Play({0xF0, 1, 2}).number, -1);
    EXPECT_EQ(listener.Play({}).number, -1);
    for (const int wrong : {-1, 128, 200}) listener.ProcessEvent({.number = wrong, .isOn = true});
    listener.ProcessEvent({.channel = 17, .isOn = true});
    EXPECT_TRUE(listener.events.empty());
}

TEST(NMIDIProcessor, CountsNotesThatAreHeldByKeysAndByThePedal) {
    Listener listener;
    EXPECT_EQ(listener.Play({0x80, 60, 0}).number, -1) << "nobody holds it";
    EXPECT_EQ(listener.Play({0x90, 60, 100}).heldCount, 1);
    EXPECT_EQ(listener.Play({0x90, 62, 100}).channelHeldCount, 2);
    EXPECT_EQ(listener.Play({0x90, 62, 0}).channelHeldCount, 1);

    listener.Play({0xB0, 64, 127});
    const NMIDIEvent released = listener.Play({0x80, 60, 0});
    EXPECT_TRUE(released.isSustaining);
    EXPECT_EQ(released.heldCount, 1);
    EXPECT_EQ(listener.Play({0x80, 60, 0}).number, -1) << "the key is up already";
    EXPECT_EQ(listener.Play({0xB0, 64, 0}).heldCount, 0);

    listener.Play({0x95, 40, 1});
    listener.Play({0x95, 40, 1});
    listener.Play({0xB0, 123, 0});
    EXPECT_THAT(listener.events, testing::SizeIs(4));  // the controller, the end of all notes, and two notes
    EXPECT_EQ(listener.events.back().channelHeldCount, 0);
}

TEST(NMIDIProcessor, TakesWhatComesWithoutAChannelForAllThatSounds) {
    Listener listener;
    const auto movePedal = [&](double value) {
        listener.ProcessEvent({.type = Controller, .isOfAnyChannel = true, .number = 64, .value = value});
    };
    listener.Play({0x92, 60, 100});
    listener.ProcessEvent({.type = PitchBend, .isOfAnyChannel = true, .value = 1});
    EXPECT_EQ(listener.events.back().channel, 2);
    EXPECT_EQ(listener.events.back().channelHeldCount, 1);

    movePedal(1);
    EXPECT_TRUE(listener.Play({0x82, 60, 0}).isSustaining);
    listener.Play({0x95, 61, 100});
    movePedal(0);
    EXPECT_EQ(listener.events.back().number, 60);
    EXPECT_EQ(listener.events.back().channelHeldCount, 0);
}
