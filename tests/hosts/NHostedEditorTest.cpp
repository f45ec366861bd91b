#include <gmock/gmock.h>

#include "hosts/NHostKeys.h"
#include "hosts/vst2/NAudioPluginVSTAdapter.h"
#include "hosts/vst3/NAudioPluginVST3View.h"
#include "hosts/vst3/NPluginFactory.h"
#include "platform/MemoryScreen.h"
#include "tests/hosts/Frame.h"
#include "tests/hosts/TestEditor.h"
#include "tests/hosts/TestProduct.h"
#include "tests/streams/TemporaryFolder.h"

using namespace Steinberg;
using testing::ElementsAre;

/** An instance whose editor is open. */
class OpenEditor {
public:
    explicit OpenEditor(bool hasTimers = false) {
        frame.hasTimers = hasTimers;
        EXPECT_EQ(adapter->initialize(nullptr), kResultOk);
        adapter->setComponentHandler(&frame);
        view->setFrame(&frame);
        EXPECT_EQ(view->attached(reinterpret_cast<void*>(1), kPlatformTypeX11EmbedWindowID), kResultOk);
        editor = TestEditor::latest;
        Frame::Run();
    }
    ~OpenEditor() { view->removed(); }

    Frame frame;
    IPtr<NAudioPluginVST3Adapter> adapter = owned(new NAudioPluginVST3Adapter);
    IPtr<IPlugView> view = owned(adapter->createView("editor"));
    TestEditor* editor;
};

class NHostedEditorTest : public testing::Test {
protected:
    void Click(const NControl& control) {
        const NPoint place = control.GetWindowOrigin() + NPoint{5, 5};
        screen_.Advance(1000);
        screen_.Click(place);
    }

    TemporaryFolder home_;
    int isAtHome_ = setenv("XDG_DATA_HOME", (home_ / "").c_str(), 1);
    MemoryScreen& screen_ = MemoryScreen::Use();
    NModuleHold module_ = NEnsureModule();
};

TEST_F(NHostedEditorTest, GrowsWithTheHostsWindowAndTheOtherWayRound) {
    constexpr int leastWidth = 300 + 2 * 8;  // with the frame
    OpenEditor open;
    ViewRect size;
    EXPECT_EQ(open.view->getSize(&size), kResultOk);
    EXPECT_EQ(size.getWidth(), leastWidth);
    size = {0, 0, 400, 250};
    open.view->onSize(&size);
    EXPECT_EQ(open.editor->GetSize(), NSize(400, 250));
    EXPECT_THAT(open.frame.sizes, ElementsAre());

    owned(open.adapter->createView("editor"))->getSize(&size);
    Click(open.editor->larger);
    Frame::Run();
    EXPECT_THAT(open.frame.sizes, ElementsAre(std::pair(450, 300)));
    EXPECT_EQ(open.editor->GetSize(), NSize(450, 300));
    open.frame.resizes = false;
    Click(open.editor->larger);
    Frame::Run();
    EXPECT_EQ(open.editor->GetSize(), NSize(450, 300));

    const auto limit = [&open](int width) {
        ViewRect given(0, 0, width, 1000);
        EXPECT_EQ(open.view->checkSizeConstraint(&given), kResultOk);
        EXPECT_EQ(given.getHeight(), 1000);
        return given.getWidth();
    };
    EXPECT_EQ(limit(20), leastWidth);
    EXPECT_EQ(limit(20), 20) << "the host would never come to rest";
    EXPECT_EQ(limit(10), leastWidth);
    EXPECT_EQ(limit(leastWidth - 1), leastWidth - 1) << "a scaled desktop gives no more";
}

TEST_F(NHostedEditorTest, AsksForEnoughRoomOnceTheMouseHasLetGoOfTheHostsWindow) {
    constexpr int answerMs = 300;
    OpenEditor open(true);
    const NSize least = open.editor->GetMinimalSize();
    const auto wait = [&] {
        screen_.Advance(answerMs);
        open.frame.timers[0]->onTimer();
        return open.frame.sizes.size();
    };
    screen_.MoveMouse({900, 900});
    screen_.Press();
    for (int time = 0; time < 2; ++time) {
        ViewRect given(0, 0, 20, 1000);
        open.view->checkSizeConstraint(&given);
    }
    EXPECT_EQ(wait(), 0);
    screen_.Release();
    EXPECT_EQ(wait(), 1);
    EXPECT_EQ(wait(), 1);
    EXPECT_EQ(open.frame.sizes[0], std::pair(least.width, 1000));
}

TEST_F(NHostedEditorTest, IsCalledByATimerWhereHostsHaveThem) {
    OpenEditor open(true);
    ASSERT_EQ(open.frame.timers.size(), 1);
    EXPECT_EQ(Frame::CountDescriptors(), 1) << "some hosts run no timer without one";
    open.frame.timers[0]->onTimer();
    Click(open.editor->softer);
    Frame::Run();
    EXPECT_TRUE(open.frame.edits.empty());
    open.frame.timers[0]->onTimer();
    EXPECT_THAT(open.frame.edits, ElementsAre(std::pair(0, 0.5)));
    open.adapter->SendBypassAutomation(true);
    EXPECT_EQ(open.frame.edits.back(), std::pair(32767u, 1.0));
    open.view->removed();
    EXPECT_TRUE(open.frame.timers.empty());
    EXPECT_EQ(Frame::CountDescriptors(), 0);
}

TEST_F(NHostedEditorTest, EachWorksForItsOwnInstance) {
    auto first = std::make_unique<OpenEditor>();
    const OpenEditor second;
    Click(first->editor->softer);  // lies above the other one
    Frame::Run();
    EXPECT_THAT(first->frame.edits, ElementsAre(std::pair(0, 0.5)));
    EXPECT_THAT(second.frame.edits, ElementsAre());
    first.reset();
    Click(second.editor->softer);
    Frame::Run();
    EXPECT_EQ(second.frame.edits.size(), 1);
}

TEST_F(NHostedEditorTest, DialogsLeaveTheHostAtWorkAndGoWithTheEditor) {
    OpenEditor open;
    Click(open.editor->ask);
    Frame::Run();  // returns
    EXPECT_TRUE(open.editor->FindTopShownOwnedWindow());
    open.view->removed();
    EXPECT_EQ(open.editor->answer, NModalValue::Cancel);
    EXPECT_EQ(open.view->attached(reinterpret_cast<void*>(1), kPlatformTypeX11EmbedWindowID), kResultOk);
    EXPECT_TRUE(open.editor->IsWindowVisible());
}

TEST_F(NHostedEditorTest, CanBeOpenedAgainAndAgain) {
    for (int round = 0; round < 100; ++round) {
        const OpenEditor open;
        const IPtr<IPlugView> unused = owned(open.adapter->createView("editor"));
        EXPECT_FALSE(open.adapter->createView("Editor"));
        EXPECT_FALSE(open.adapter->createView(nullptr));
    }
}

TEST_F(NHostedEditorTest, StaysInTheViewThatWasAttachedLast) {
    OpenEditor open;
    const IPtr<IPlugView> next = owned(open.adapter->createView("editor"));
    next->setFrame(&open.frame);
    EXPECT_EQ(next->attached(reinterpret_cast<void*>(2), kPlatformTypeX11EmbedWindowID), kResultOk);
    open.view->removed();
    EXPECT_TRUE(open.editor->IsWindowVisible());
    next->removed();
    EXPECT_FALSE(open.editor->IsWindowVisible());
}

TEST_F(NHostedEditorTest, ClosesWithAViewThatTheHostForgetsToRemove) {
    Frame frame;
    const IPtr<NAudioPluginVST3Adapter> adapter = owned(new NAudioPluginVST3Adapter);
    IPtr<IPlugView> view = owned(adapter->createView("editor"));
    view->setFrame(&frame);
    view->attached(reinterpret_cast<void*>(1), kPlatformTypeX11EmbedWindowID);
    EXPECT_TRUE(TestEditor::latest->IsWindowVisible());
    view = nullptr;
    EXPECT_FALSE(TestEditor::latest->IsWindowVisible());
}

TEST_F(NHostedEditorTest, FindsItsRunLoopOrDoesNotOpen) {
    void* const hostWindow = reinterpret_cast<void*>(1);
    enum class Place { None, Context, Factory, LaterFrame };
    for (const Place place : {Place::None, Place::Context, Place::Factory, Place::LaterFrame}) {
        Frame frame, host;
        frame.hasRunLoop = place == Place::LaterFrame;
        const IPtr<NAudioPluginVST3Adapter> adapter = owned(new NAudioPluginVST3Adapter);
        EXPECT_EQ(
            adapter->initialize(place == Place::Context ? static_cast<Linux::IRunLoop*>(&host) : nullptr),
            kResultOk);
        NPluginFactory::Get().setHostContext(place == Place::Factory ? static_cast<Linux::IRunLoop*>(&host)
                                                                     : nullptr);
        adapter->setComponentHandler(&frame);
        const IPtr<IPlugView> view = owned(adapter->createView("editor"));
        TestEditor::latest = nullptr;
        if (place != Place::LaterFrame) view->setFrame(&frame);
        EXPECT_EQ(view->attached(hostWindow, "") == kResultOk, place != Place::None);
        if (place == Place::LaterFrame) {
            EXPECT_FALSE(TestEditor::latest);
            EXPECT_EQ(view->setFrame(&frame), kResultOk);
        }
        EXPECT_EQ(TestEditor::latest != nullptr, place != Place::None);

        HostedEffect::latest->latency = 480;
        adapter->setParamNormalized(0, 0.5);
        for (int wait = 0; wait < 100 && frame.restarts == 0; ++wait) {
            Frame::Run();
            NSleep(10);
        }
        EXPECT_EQ(frame.restarts, 1) << static_cast<int>(place);
        view->removed();
        adapter->terminate();
        NPluginFactory::Get().setHostContext(nullptr);
    }
}

TEST(NTranslateHostKey, GivesCharactersAndKeys) {
    using enum NSystemEvent::Type;
    constexpr int shift = NInputState::Shift;
    static constexpr struct {
        char16_t character;
        int hostKey;
        bool isDown;
        std::uint8_t state;
        char16_t expectedCharacter;
        int expectedKey;
    } cases[] = {{u'a', 0, true, 0, u'a', 'A'}, {u'a', 0, true, shift, u'A', 'A'},
                 {u'a', 0, false, 0, 0, 'A'},   {u'1', 0, true, shift, u'!', 0},
                 {0, 15, true, 0, 0, 33},       {0, 7, true, 0, u' ', 0},
                 {u' ', 0, false, 0, 0, 0},     {0, 99, true, 0, 0, 0},
                 {0, -1, true, 0, 0, 0}};
    for (const auto& [character, hostKey, isDown, state, expectedCharacter, expectedKey] : cases) {
        char16_t foundCharacter = 0;
        int foundKey = 0;
        for (const NSystemEvent& event : NTranslateHostKey(character, hostKey, isDown, state)) {
            if (event.type == Character) foundCharacter = event.character;
            if (event.type == (isDown ? KeyDown : KeyUp)) foundKey = event.key;
        }
        EXPECT_EQ(int{foundCharacter}, int{expectedCharacter}) << hostKey << " " << int{character};
        EXPECT_EQ(foundKey, expectedKey) << hostKey << " " << int{character};
    }
}
