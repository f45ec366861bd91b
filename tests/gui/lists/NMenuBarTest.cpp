#include "gui/lists/NListBox.h"
#include "gui/lists/NMenuBar.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NMenuBarTest : public ControlTest {
protected:
    struct Listener : NEventTarget {
        std::vector<std::int64_t> chosen;
        void Hear(const NOnMenuParams& params) { chosen.push_back(params.item->value); }
    };

    NMenuBarTest() {
        file.AddItem("Open", {}, 1);
        file.AddItem("Save", {}, 2);
        edit.AddItem("Copy", {}, 3);
        bar.AddItem("Help").value = 4;
        bar.SetSize({300, 24});
        bar.OnMenu.Connect<&Listener::Hear>(&listener);
        window.movesToScreenCenter = false;
        Show();
    }
    void MoveTo(int x) {
        MoveMouse(bar, {x, 5});
        Pump();
    }
    void Key(int key) {
        TypeKey(key);
        Pump();
    }

    NMenuBar& bar = window.Add<NMenuBar>("bar");
    NMenu& file = bar.AddMenu("File");  // 4 letters in each title
    NMenu& edit = bar.AddMenu("Edit");
    Listener listener;
};

TEST_F(NMenuBarTest, OpensTheMenuUnderTheMouse) {
    MoveTo(60);
    EXPECT_FALSE(edit.IsWindowVisible());
    Click(bar, {10, 5});
    EXPECT_TRUE(file.IsWindowVisible());
    EXPECT_EQ(file.GetPosition(), bar.GetScreenOrigin() + (NPoint{0, 24}));
    MoveTo(60);
    EXPECT_FALSE(file.IsWindowVisible());
    EXPECT_TRUE(edit.IsWindowVisible());
    Click(bar, {60, 5});
    EXPECT_FALSE(edit.IsWindowVisible());
    MoveTo(10);
    EXPECT_FALSE(file.IsWindowVisible());
    Click(bar, {110, 5});
    EXPECT_EQ(listener.chosen, std::vector<std::int64_t>{4});
}

TEST_F(NMenuBarTest, GoesFromTitleToTitleWithTheKeys) {
    Click(bar, {10, 5});
    Key(NKey::Right);
    EXPECT_TRUE(edit.IsWindowVisible());
    Key(NKey::Left);
    Key(NKey::Left);
    EXPECT_TRUE(file.IsWindowVisible());
    Key(NKey::Down);
    Key(NKey::Enter);
    EXPECT_EQ(listener.chosen, std::vector<std::int64_t>{2});
    EXPECT_FALSE(file.IsWindowVisible());
}
