#include "gui/dialogs/NStringListBoxWithTree.h"
#include "tests/gui/controls/ControlTest.h"

class NStringListBoxWithTreeTest : public GuiTest {
protected:
    /** Shows the dialog, does something, and returns what the dialog answers. */
    template <class Action> std::optional<std::int64_t> Choose(Action action) {
        struct Caller : NEventTarget {
            NStringListBoxWithTreeWindow& window;
            std::optional<std::int64_t> result;
            NEvent<NOnNotifyParams> start;
            explicit Caller(NStringListBoxWithTreeWindow& dialog) : window(dialog) {
                start.Connect<&Caller::Run>(this);
                start.Post({});
            }
            void Run() { result = window.Choose(); }
        } caller(window);
        Pump();
        action();
        Pump();
        EXPECT_FALSE(window.IsWindowVisible());
        if (window.IsWindowVisible()) window.CloseWindow(NModalValue::Cancel);
        Pump();
        return caller.result;
    }
    void PressKey(int key) {
        screen.PressKey(key);
        screen.ReleaseKey(key);
        Pump();
    }
    void DoubleClick(const NControl& control, NPoint position) {
        const NPoint place = control.GetScreenOrigin() + position;
        screen.Advance(1000);
        for (int i = 0; i < 2; ++i) screen.Click(place);
        Pump();
    }

    NStringListBoxWithTreeWindow window{nullptr, "ParameterSelector", "Select parameter", "Global"};
    NStringListBoxWithTree& selector = window.selector;
};

TEST_F(NStringListBoxWithTreeTest, ReturnsTheValueOfAText) {
    for (int i = 0; i < 269; ++i) {
        NStringList path;
        if (i % 10) path.Add("Group " + NString::FromInteger(i % 10));
        path.Add("Parameter " + NString::FromInteger(i));
        selector.AddString(path, i);
    }
    for (const int value : {0, 1, 45, 268}) {
        selector.SetSelectedValue(value);
        EXPECT_EQ(Choose([&] { PressKey(NKey::Enter); }), value);
        EXPECT_EQ(Choose([&] { PressKey(NKey::Escape); }), std::nullopt);
    }
    selector.SetSelectedValue(2);
    EXPECT_EQ(Choose([&] { DoubleClick(selector.GetList(), {50, 30}); }), 12);
    EXPECT_THROW(selector.SetSelectedValue(269), NException);
}

TEST_F(NStringListBoxWithTreeTest, AGroupWithoutTextsHasNoValue) {
    selector.AddString({"Equalizer", "Band 1", "Gain"}, 1);
    selector.AddString({"equalizer", "Band 2", "Gain"}, 2);
    EXPECT_EQ(Choose([&] {
                  selector.GetList().TakeFocus();
                  PressKey(NKey::Enter);
              }),
              std::nullopt);
    selector.SetSelectedValue(2);
    EXPECT_EQ(selector.GetSelectedValue(), 2);
}
