#include "gui/controls/NTracker.h"
#include "gui/dialogs/NValueEntry.h"
#include "tests/gui/controls/ControlTest.h"
#include "values/NValueNumber.h"

class NValueEntryTest : public ControlTest {
protected:
    NValueEntryTest() {
        NValueEntry::Install(windows);
        range.OnNotify.Connect<&Counter::Add>(&changes);
        for (NValueNumber<double>* const value : {&threshold, &limit}) value->format = "{0;.1} dB";
        Show();
    }

    void Open(int button = NMouseButton::Left) {
        HoldKey(NKey::Shift);
        Click(range, {3, 3}, button);
        ReleaseKey(NKey::Shift);
    }
    void Type(const NString& text) {
        screen.Type(text);
        Pump();
    }

    NValueNumber<double> threshold{-20, -60, 0};
    NValueNumber<double> limit{0, -60, 0};
    NTracker& range = window.Add<NTracker>("range", &threshold, &limit);
    Counter changes;
};

TEST_F(NValueEntryTest, TakesWhatPeopleType) {
    struct Case {
        const char* typed;
        double threshold;
        bool isUnderstood = true;
    };
    static constexpr double before = -20.04;  // reads "-20.0 dB"
    static constexpr Case cases[] = {
        {"-18.2", -18.2},     {"-18,2", -18.2},        {"-18.2 dB", -18.2},  {"-4:1", -4}, {"-99", -60},
        {"-", before, false}, {"loud", before, false}, {"-20.0 dB", before}, {"", before},
    };
    for (const auto& [typed, expected, isUnderstood] : cases) {
        SCOPED_TRACE(typed);
        threshold.Set(before);
        Open();
        Type(NString::Borrow(typed));
        TypeKey(NKey::Enter);
        EXPECT_DOUBLE_EQ(threshold.Get(), expected);
        EXPECT_EQ(windows.GetWindows().Count(), 2);  // the last entry is kept, but hidden
        EXPECT_EQ(windows.GetWindows()[1]->IsWindowVisible(), !isUnderstood);
        if (isUnderstood) continue;
        Type("-5");  // in place of the text, which is selected
        TypeKey(NKey::Enter);
        EXPECT_EQ(threshold.Get(), -5);
    }
}

TEST_F(NValueEntryTest, ClosesWhenNothingWasTyped) {
    threshold.format = "silence";
    Open();
    TypeKey(NKey::Enter);
    EXPECT_FALSE(windows.GetWindows()[1]->IsWindowVisible());
}

TEST_F(NValueEntryTest, LeavesTheValueInSight) {
    const NRect area = windows.GetWindowSystem().GetWorkArea();
    for (const int y : {area.top, area.bottom - window.GetSize().height}) {
        window.MoveIntoWorkArea({300, y});
        Open();
        const NWindow& entry = *windows.GetWindows()[1];
        const NRect place = NRect::Of(entry.GetPosition(), entry.GetSize());
        EXPECT_EQ(place & area, place);
        EXPECT_TRUE((place & NRect::Of(range.GetScreenOrigin(), range.GetSize())).IsEmpty());
        TypeKey(NKey::Escape);
    }
}

TEST_F(NValueEntryTest, HasOneForEachEndOfARange) {
    Open(NMouseButton::Right);
    Type("-3");
    TypeKey(NKey::Enter);
    EXPECT_EQ(limit.Get(), -3);
    EXPECT_EQ(changes.count, 1);
}

TEST_F(NValueEntryTest, OpensWithDoubleClicksToo) {
    HoldKey(NKey::Shift);
    Click(range);
    screen.Press(NMouseButton::Left);
    Pump();
    Release();
    ReleaseKey(NKey::Shift);
    Type("-7");
    TypeKey(NKey::Enter);
    EXPECT_EQ(threshold.Get(), -7);
}

TEST_F(NValueEntryTest, ChangesNothingWhenCancelled) {
    const double before = threshold.Get();
    Open();
    Type("-7");
    TypeKey(NKey::Escape);
    EXPECT_EQ(threshold.Get(), before);
    EXPECT_EQ(changes.count, 0);
    EXPECT_TRUE(window.IsWindowVisible());
}
