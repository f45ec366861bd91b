#include "gui/controls/NButton.h"
#include "gui/controls/NComboEdit.h"
#include "gui/controls/NKeyboardControl.h"
#include "gui/core/NLayoutSide.h"
#include "tests/gui/Definition.h"
#include "tests/gui/controls/ControlTest.h"

class NKeyboardControlTest : public ControlTest {
protected:
    NKeyboardControlTest() { window.AddLayout<NLayoutTop>().AddControl(edit); }

    static NControl* Find(const NControl& parent, const NString& name) {
        for (NControl* const child : parent.GetChildren()) {
            if (child->GetName() == name) return child;
            if (NControl* const found = Find(*child, name)) return found;
        }
        return nullptr;
    }
    /** Clicks keys by their names. */
    void Press(const NControl& keyboard, std::initializer_list<const char*> keys) {
        for (const char* const name : keys) {
            const NControl* const key = Find(keyboard, NString::Borrow(name));
            ASSERT_TRUE(key) << name;
            Click(*key);
        }
    }

    NEdit& edit = window.Add<NEdit>("edit");
};

TEST_F(NKeyboardControlTest, WritesSentences) {
    edit.SetMultiline(true);
    NKeyboardControl& keyboard = edit.AddKeyboard(window);
    window.AddLayout<NLayoutBottom>().AddControl(keyboard);
    Show();
    Press(keyboard, {"H", "I", "!", "Spacebar", "O", "K", "3", "A", "Enter", "B"});
    EXPECT_EQ(edit.GetText(), "Hi! Ok3a\nb");
    Press(keyboard, {"BackSpace", "CapsLock", "X", "Y", "NoCapsLock", ".", "Z", "Tab"});
    EXPECT_EQ(edit.GetText(), "Hi! Ok3a\nXY.z\t");
}

TEST_F(NKeyboardControlTest, HasTheKeysThatTheEditTakes) {
    struct Case {
        const NCharFilter* filter;
        const char* present;
        const char* enabled;
    };
    static constexpr Case cases[] = {
        {&NCharFilter::AllFilter, "AG7.-?", "AG7.-?"},
        {&NCharFilter::IntegerFilter, "7.-", "7-"},
        {&NCharFilter::IntegerHexaFilter, "AG7.-", "A7"},
        {&NCharFilter::LettersFilter, "AG", "AG"},
    };
    for (const auto& [filter, present, enabled] : cases) {
        edit.filter = filter;
        const NKeyboardControl& keyboard = edit.AddKeyboard(window);
        std::string presentKeys;
        std::string enabledKeys;
        for (const char key : std::string_view("AG7.-?")) {
            const NControl* const found = Find(keyboard, NString(key));
            if (found) presentKeys += key;
            if (found && found->IsEnabledRecursive()) enabledKeys += key;
        }
        EXPECT_EQ(presentKeys, present);
        EXPECT_EQ(enabledKeys, enabled);
        delete &keyboard;
    }
}

TEST_F(NKeyboardControlTest, OpensOverAnEditAndGivesBackItsText) {
    Counter changes;
    edit.OnNotify.Connect<&Counter::Add>(&changes);
    edit.SetText("hello");
    auto& below = window.Add<NControl>("below");
    below.SetPosition({0, 400});
    below.SetSize({50, 50});
    Show();
    window.MoveIntoWorkArea({1900, 100});
    Press(edit, {"Key"});
    ASSERT_EQ(window.GetOwnedWindows().Count(), 1);
    NWindow& keyboard = *window.GetOwnedWindows()[0];
    ASSERT_TRUE(keyboard.IsWindowVisible());
    EXPECT_EQ(keyboard.GetPosition().x + keyboard.GetSize().width, 1920);
    EXPECT_EQ(keyboard.GetPosition().y, edit.GetScreenOrigin().y);

    TypeKey(NKey::Home);
    Press(keyboard, {"Delete", "H", "Close"});
    EXPECT_FALSE(keyboard.IsWindowVisible());
    EXPECT_EQ(edit.GetText(), "Hello");
    EXPECT_EQ(changes.count, 1);

    Press(edit, {"Key"});
    TypeKey(NKey::Delete);
    Click(below);
    EXPECT_FALSE(window.GetOwnedWindows()[0]->IsWindowVisible());
    EXPECT_EQ(edit.GetText(), "Hllo");

    Press(edit, {"Key"});
    delete &edit;  // while its keyboard is open
    EXPECT_TRUE(window.GetOwnedWindows().IsEmpty());
}

TEST_F(NKeyboardControlTest, AComboEditOffersTexts) {
    auto& combo = window.Add<NComboEdit>("combo");
    combo.LoadFromXML(ParseDefinition(
        R"(<comboedit><items><item text="Vocal, lead"/><item/><item text="Drums"/></items></comboedit>)"));
    window.AddLayout<NLayoutTop>().AddControl(combo);
    Show();
    combo.TakeFocus();
    TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    EXPECT_EQ(combo.GetText(), "Vocal, lead");
    Press(combo, {"Menu"});
    TypeKey(NKey::Down);
    TypeKey(NKey::Down);
    TypeKey(NKey::Escape);
    EXPECT_EQ(combo.GetText(), "Vocal, lead");

    NXMLItem description;
    combo.SaveHelpInfo(description);
    EXPECT_EQ(description.GetAttribute("controlname"), "Combo-edit");
    EXPECT_EQ(description.SubItems("controlitem").size(), 6u);
}
