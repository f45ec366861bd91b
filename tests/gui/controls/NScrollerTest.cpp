#include "gui/controls/NOkCancelButtons.h"
#include "gui/controls/NScroller.h"
#include "gui/controls/NViewer.h"
#include "gui/lists/NScrollBar.h"
#include "tests/gui/controls/ControlTest.h"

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

TEST_F(NScrollerTest, AViewerHasAPleasantSize) {
    NString words;
    for (int i = 0; i < 300; ++i) words += "word ";
    for (int i = 0; i < 3; ++i) {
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
