#include "gui/lists/NScrollBar.h"
#include "tests/gui/controls/ControlTest.h"

// TestStyle's arrows take 10 pixels, and its thumbs at least 8.
class NScrollBarTest : public ControlTest {
protected:
    NScrollBarTest() {
        bar.SetSize({11, 220});
        bar.OnNotify.Connect<&Counter::Add>(&moves);
    }

    NScrollBar& bar = window.Add<NScrollBar>("bar");
    Counter moves;
};

TEST_F(NScrollBarTest, KeepsThePageInItsRange) {
    struct Case {
        int minimum, maximum, position, pageSize;
        int expectedPosition, expectedPageSize;
        bool isEnabled;
    };
    static constexpr Case cases[] = {
        {0, 100, 50, 10, 50, 10, true},
        {0, 100, 500, 10, 91, 10, true},
        {0, 100, 500, 100, 1, 100, true},
        {0, 100, 50, 101, 0, 101, false},
        {0, 100, 50, 5000, 0, 101, false},
        {-50, -1, -60, 10, -50, 10, true},
        {10, 0, 5, 10, 10, 0, false},
        {-0x7FFFFFFF, 0x7FFFFFFF, 0x7FFFFFFF, 0x7FFFFFFF, 1, 0x7FFFFFFF, true},
    };
    Show();
    for (const Case& c : cases) {
        bar.SetRange(c.minimum, c.maximum, c.position, c.pageSize);
        EXPECT_EQ(bar.GetPosition(), c.expectedPosition) << c.minimum << " to " << c.maximum;
        EXPECT_EQ(bar.GetPageSize(), c.expectedPageSize);
        EXPECT_EQ(bar.IsEnabledRecursive(), c.isEnabled);
        EXPECT_GE(bar.GetThumbRectangle().top, 10);
        EXPECT_LE(bar.GetThumbRectangle().bottom, 209);
    }
}

TEST_F(NScrollBarTest, FollowsTheMouse) {
    bar.SetRange(0, 9999, 0, 10);  // 10000 lines on 200 pixels: the thumb is larger than their share
    Show();
    EXPECT_EQ(bar.GetThumbRectangle(), (NRect{0, 10, 10, 17}));
    Press(bar, {5, 12});
    EXPECT_EQ(bar.GetPosition(), 0);
    MoveMouse(bar, {5, 108});
    EXPECT_EQ(bar.GetPosition(), 4995);
    EXPECT_EQ(bar.GetThumbRectangle(), (NRect{0, 106, 10, 113}));
    MoveMouse(bar, {5, 400});
    EXPECT_EQ(bar.GetPosition(), 9990);
    Release();
    MoveMouse(bar, {5, 50});
    EXPECT_EQ(bar.GetPosition(), 9990);
}

TEST_F(NScrollBarTest, MovesOnceForEachPress) {
    bar.step = 3;
    bar.SetRange(0, 99, 50, 10);
    Show();
    const auto clickAt = [&](int y) {
        const int before = bar.GetPosition();
        Press(bar, {5, y});
        MoveMouse(bar, {5, y + 1});
        Release();
        return bar.GetPosition() - before;
    };
    EXPECT_EQ(clickAt(5), -3);
    EXPECT_EQ(clickAt(212), 3);
    EXPECT_EQ(clickAt(30), -10);
    EXPECT_EQ(clickAt(180), 10);
    EXPECT_EQ(moves.count, 4);
    MoveMouse(bar, {5, 100});
    TurnWheel(2);
    EXPECT_EQ(bar.GetPosition(), 44);
}
