#include "gui/controls/NScroller.h"
#include "gui/controls/NTracker.h"
#include "gui/controls/NViewer.h"
#include "gui/lists/NScrollBar.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueNumber.h"

using NScrollerTest = ControlTest;

TEST_F(NScrollerTest, MovesItsContents) {
    auto& scroller = window.Add<NScroller>("scroller", NStretch{.height = true});
    auto& content = scroller.GetContainer().Add<NControl>("content");
    content.SetSize({100, 500});
    scroller.SetSize({150, 200});
    Show();
    EXPECT_EQ(scroller.GetMinimalSize().width, 100 + 11 + TestStyle::gap);
    MoveMouse(content, {5, 5});
    TurnWheel(-1);
    EXPECT_EQ(content.GetWindowOrigin().y, scroller.GetWindowOrigin().y - 16);
    TurnWheel(-100);
    EXPECT_EQ(content.GetWindowOrigin().y, scroller.GetWindowOrigin().y - 300);
    scroller.SetSize({150, 600});
    EXPECT_EQ(content.GetWindowOrigin().y, scroller.GetWindowOrigin().y);
}

TEST_F(NScrollerTest, ASwipeThatScrollsChangesNoValue) {
    auto& scroller = window.Add<NScroller>("scroller", NStretch{.height = true});
    NValueNumber<int> gain(50);
    auto& slider = scroller.GetContainer().Add<NTracker>("gain", &gain);
    slider.SetPosition({0, 40});
    scroller.GetContainer().Add<NControl>("content").SetSize({100, 500});
    scroller.SetSize({150, 200});
    Show();
    MoveMouse(slider, {5, -20});
    for (int turn = 0; turn < 2; ++turn) TurnWheel(-1);
    ASSERT_TRUE(slider.HitTest(slider.GetMousePosition()));
    EXPECT_EQ(gain.Get(), 50);
    Wait(400);
    TurnWheel(1);
    EXPECT_GT(gain.Get(), 50);
}

TEST_F(NScrollerTest, AViewerHasAPleasantSize) {
    NString words;
    for (int i = 0; i < 300; ++i) words += "word ";
    words += "\n";
    for (int i = 0; i < 5; ++i) {
        SCOPED_TRACE(words.Length());
        NViewerWindow viewer(&window, "viewer", words);
        viewer.savesStateFile = false;
        viewer.ShowWindow();
        const NSize size = viewer.GetSize();
        EXPECT_GE(size.width, 1920 / 8);
        EXPECT_LE(size.width, 1920 / 2 + 60);
        EXPECT_LE(size.height, 1080 / 2 + 80);
        EXPECT_EQ(viewer.GetCaption(), "Information");
        words += words + words;
    }
}
