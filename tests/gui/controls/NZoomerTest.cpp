#include "gui/controls/NZoomer.h"
#include "tests/gui/controls/ControlTest.h"

class NZoomerTest : public ControlTest {
protected:
    NZoomerTest() {
        zoomer.SetSize({200, 16});
        zoomer.OnNotify.Connect<&Counter::Add>(&changes);
    }

    const NControl& GetChild(const char* name) const {
        for (const NControl* child : zoomer.GetChildren())
            if (child->GetName() == name) return *child;
        throw NException("No such child.");
    }
    void ExpectVisible(double start, double size) {
        EXPECT_NEAR(zoomer.GetVisible().start, start, 1e-7);
        EXPECT_NEAR(zoomer.GetVisible().size, size, 1e-7);
    }

    NZoomer& zoomer = window.Add<NZoomer>("zoomer", NAxis::X);
    Counter changes;
};

TEST_F(NZoomerTest, ZoomsAroundTheCentre) {
    Show();
    EXPECT_FALSE(GetChild("ZoomOut").IsEnabledRecursive());
    Click(GetChild("ZoomIn"));
    ExpectVisible(0.1, 0.8);
    Click(GetChild("ZoomOut"));
    ExpectVisible(0, 1);
    for (int i = 0; i < 20; ++i) Click(GetChild("ZoomIn"));
    ExpectVisible(0.45, 0.1);
    EXPECT_FALSE(GetChild("ZoomIn").IsEnabledRecursive());
    Click(GetChild("ZoomDefault"));
    ExpectVisible(0, 1);
}

TEST_F(NZoomerTest, ScrollsAnyRange) {
    zoomer.SetTotal({10, 10});
    zoomer.SetVisible({12, 5});
    Show();
    MoveMouse(GetChild("ScrollBar"), {50, 5});
    TurnWheel(1);
    ExpectVisible(12.75, 5);
    TurnWheel(-10);
    ExpectVisible(10, 5);
    EXPECT_EQ(changes.count, 2);

    zoomer.ZoomInAt(10);
    ExpectVisible(10, 4);
    zoomer.SetVisible({1000, 5});
    ExpectVisible(15, 5);
    zoomer.SetZoom(1e9);
    ExpectVisible(10, 10);
}

TEST_F(NZoomerTest, ReadsNoNumberAsZero) {
    NXMLItem state;
    zoomer.SaveState(state);
    EXPECT_EQ(state.GetAttribute("pagesize"), "1");
    for (const char* name : {"mmin", "mmax", "pos", "pagesize"}) {
        state.SetAttribute(NString::Borrow(name), NString("nan"));
    }
    zoomer.LoadState(state);
    ExpectVisible(0, 0.1);
}
