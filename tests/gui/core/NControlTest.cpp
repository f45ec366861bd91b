#include "gui/core/NPanel.h"
#include "tests/gui/GuiTest.h"

/** Tells what it was asked to do. */
class Recorder : public NControl {
public:
    explicit Recorder(NControl& parent, NString name = {}) : NControl(parent, std::move(name)) {
        SetControlType(NControlType::Button);
        placement.ratio = {0, 0};
    }

    std::vector<NRect> painted;
    std::vector<NSystemEvent::Type> events;
    int clickCount = 0;
    void CountClick() { ++clickCount; }

protected:
    void PaintContent(NDrawer& drawer) override { painted.push_back(drawer.GetClipRect()); }
    bool ProcessEvent(const NSystemEvent& event) override {
        events.push_back(event.type);
        return NControl::ProcessEvent(event);
    }
};

class NControlTest : public GuiTest {
protected:
    NControlTest() {
        window.autodetectsMinimalSize = false;
        window.SetSize({400, 300});
        panel.SetPosition({0, 0});
        panel.SetSize({300, 200});
        knob.SetPosition({20, 30});
        knob.SetSize({80, 22});
    }

    void Show() {
        window.Show();
        Pump();
    }
    /** Of a place in the control. */
    NColor GetPixel(const NControl& control, NPoint position) {
        const NPoint place = position + control.GetWindowOrigin();
        const std::uint32_t pixel = screen.GetPixel(window.GetDescriptor().handle, {place.x, place.y});
        return {static_cast<std::uint8_t>(pixel), static_cast<std::uint8_t>(pixel >> 8),
                static_cast<std::uint8_t>(pixel >> 16), static_cast<std::uint8_t>(pixel >> 24)};
    }
    POINT OnScreen(const NControl& control, NPoint position) {
        const NPoint place = position + control.GetWindowOrigin() + window.GetPosition();
        return {place.x, place.y};
    }

    NWindow window{nullptr, "main", "Main"};
    NControl& panel = window.Add<NPanel>("panel");
    Recorder& knob = panel.Add<Recorder>("knob");
};

TEST_F(NControlTest, IsPaintedAboveItsParents) {
    Show();
    EXPECT_EQ(GetPixel(window, {1, 100}), TestStyle::GetGround(NControlType::Window));
    EXPECT_EQ(GetPixel(panel, {1, 1}), TestStyle::GetGround(NControlType::Panel));
    EXPECT_EQ(GetPixel(knob, {1, 1}), TestStyle::GetGround(NControlType::Button));
}
