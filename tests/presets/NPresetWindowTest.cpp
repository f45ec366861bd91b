#include "core/NThread.h"
#include "gui/controls/NButton.h"
#include "gui/lists/NListBox.h"
#include "gui/lists/NTreeControl.h"
#include "plugin/NPluginConfiguration.h"
#include "presets/NExchangePresets.h"
#include "presets/NPresetBar.h"
#include "tests/gui/controls/ControlTest.h"
#include "tests/net/WebServer.h"
#include "tests/presets/PresetOffer.h"
#include "tests/presets/TestPresets.h"

/** The presets of an instance in a window of its own, and the hands of a user. */
class NPresetWindowTest : public ControlTest {
protected:
    static constexpr std::string_view document =
        R"(<presets><preset name="A" value="1"/><Directory Name="Drums"><preset name="B" value="2"/>
        <preset name="C" value="3"/><Directory Name="Loud"/></Directory></presets>)";

    void Open(std::string_view presets = document, const NString& exchangePage = {}) {
        home.Write(TestHome::file, presets);
        window.Show();
        bar.emplace(window, instance.presets, NPresetBarOptions{.exchangePage = exchangePage});
        bar->ShowWindow();
        Pump();
    }
    /** The newest window, which may be a dialog. */
    static NWindow& Front() { return *NWindows::Get().GetWindows().end()[-1]; }
    template <class Control, class Condition> static Control* Find(NControl& inside, Condition isWanted) {
        auto* const control = dynamic_cast<Control*>(&inside);
        if (control && isWanted(*control)) return control;
        for (NControl* const child : inside.GetChildren())
            if (auto* const found = Find<Control>(*child, isWanted)) return found;
        return nullptr;
    }
    static NTreeControl& Folders() {
        return *Find<NTreeControl>(Front(), [](auto&) { return true; });
    }
    static NListBox& Presets() {
        return *Find<NListBox>(Front(), [](auto&) { return true; });
    }

    void Press(NControl& inside, const char* text) {
        const auto hasText = [&](NButton& button) { return button.GetText() == text; };
        const NPoint place = Find<NButton>(inside, hasText)->GetScreenOrigin() + NPoint{5, 5};
        screen.Advance(1000);
        screen.Click(place);
        Pump();
    }
    void Answer(const char* text) {
        screen.Type(NString::Copy(text));
        Pump();
        TypeKey(NKey::Enter);
    }
    void SelectFolder(int row) {
        Folders().TakeFocus();
        TypeKey(NKey::Home);
        for (; row > 0; --row) TypeKey(NKey::Down);
    }

    static std::string List(const NRowControl& rows) {
        std::string list;
        for (int row = 0; row < rows.GetItemCount(); ++row) {
            if (row == rows.GetFocusedIndex()) list += '>';
            list += NToUTF8(rows.GetRow(row).GetText()) + ' ';
        }
        return list;
    }

    const TestHome home;
    TestInstance instance;
    std::optional<NPresetBar> bar;
};

TEST_F(NPresetWindowTest, LoadsPresetsAndStaysOpen) {
    instance.lastPreset.Set({2});
    Open();
    EXPECT_EQ(List(Folders()), "Default >Drums Loud ");
    EXPECT_EQ(List(Presets()), "B >C ");
    TypeKey(NKey::Up);
    TypeKey(NKey::Enter);
    EXPECT_EQ(instance.value, 2);
    EXPECT_EQ(instance.lastPreset.Get().number, 1);
    SelectFolder(0);
    Press(Presets(), "Load");
    EXPECT_EQ(instance.value, 1);
    EXPECT_TRUE(Front().IsWindowVisible());
    EXPECT_FALSE(window.GetModalBlocker()) << "the owner can be used, too";
}

TEST_F(NPresetWindowTest, FollowsTheArrowsOfItsOwner) {
    Open();
    instance.presets.LoadPresetByOffset(1);
    Pump();
    EXPECT_EQ(List(Folders()), "Default >Drums Loud ");
    EXPECT_EQ(List(Presets()), ">B C ");
    Press(Presets(), "Delete");
    instance.presets.LoadPresetByOffset(1);
    Press(Front(), "Yes");
    EXPECT_EQ(List(Presets()), ">C ") << "it was not asked about";
    Press(Folders(), "Delete");
    instance.presets.LoadPresetByOffset(1);
    Pump();
    Press(Front(), "Yes");
    EXPECT_EQ(List(Folders()), ">Default ") << "the folder that was asked about";
}

TEST_F(NPresetWindowTest, OrganizesFolders) {
    Open();
    Press(Folders(), "Add");
    Answer("Vocals");
    EXPECT_EQ(List(Folders()), "Default Drums Loud >Vocals ");
    SelectFolder(1);
    Press(Folders(), "Rename");
    Answer("Kits");
    EXPECT_EQ(List(Folders()), "Default >Kits Loud Vocals ");
    Press(Folders(), "Delete");
    Press(Front(), "No");
    Press(Folders(), "Delete");
    Press(Front(), "Yes");
    EXPECT_EQ(List(Folders()), ">Default Vocals ");
    Press(Folders(), "Delete");
    EXPECT_EQ(List(Folders()), ">Default Vocals ") << "the topmost folder stays";
}

TEST_F(NPresetWindowTest, AlwaysAsksBeforePresetsAreLost) {
    NPluginConfiguration::Set(NPluginConfiguration::Switch::ConfirmationEnabled, false);
    setenv("HOME", (home / "").c_str(), 1);  // with the documents
    Open();
    SelectFolder(2);
    Press(Folders(), "Export");
    Answer("Empty");
    SelectFolder(1);
    const std::string before = home.Read(TestHome::file);
    Press(Folders(), "Delete");
    Press(Front(), "No");
    Press(Folders(), "Import");
    TypeKey(NKey::Enter);  // takes the file
    Press(Front(), "No");
    Press(Presets(), "Replace");
    Press(Front(), "No");
    Press(Presets(), "Delete");
    Press(Front(), "No");
    EXPECT_EQ(home.Read(TestHome::file), before);
    EXPECT_EQ(List(Presets()), ">B C ");
}

TEST_F(NPresetWindowTest, HandsFoldersToOthers) {
    setenv("HOME", (home / "").c_str(), 1);  // with the documents
    Open();
    SelectFolder(1);
    Press(Folders(), "Export");
    Answer("Kit");
    SelectFolder(2);
    EXPECT_EQ(List(Presets()), "");
    Press(Folders(), "Import");
    TypeKey(NKey::Enter);
    Press(Front(), "Yes");
    EXPECT_TRUE(Folders().GetSelectedItem()->FindChild("Loud"));
    EXPECT_EQ(List(Presets()), ">B C ");
}

TEST_F(NPresetWindowTest, StoresWhatIsHeard) {
    Open();
    SelectFolder(2);
    EXPECT_EQ(List(Presets()), "");
    instance.value = 7;
    Press(Presets(), "Add");
    Answer("New");
    EXPECT_FALSE(Front().IsWindowVisible());

    bar->ShowWindow();
    Pump();
    EXPECT_EQ(List(Folders()), "Default Drums >Loud ");
    EXPECT_EQ(List(Presets()), ">New ");
    instance.value = 8;
    Press(Presets(), "Replace");
    Press(Front(), "Yes");
    instance.value = 0;
    instance.presets.LoadPresetByOffset(0);
    EXPECT_EQ(instance.value, 8);

    bar->ShowWindow();
    Pump();
    Press(Presets(), "Delete");
    Press(Front(), "Yes");
    EXPECT_EQ(List(Presets()), "");
}

TEST_F(NPresetWindowTest, DeletesNothingThatTheUserHasNotSeen) {
    Open();
    SelectFolder(1);
    Press(Folders(), "Delete");
    TestInstance other;
    other.Add(other.Folder(), "D", 4);
    screen.Advance(1100);
    Pump();
    Press(Front(), "Yes");
    TypeKey(NKey::Enter);  // closes the message
    EXPECT_EQ(List(Folders()), "Default >Drums Loud ");
    EXPECT_EQ(List(Presets()), ">B C D ");
}

TEST_F(NPresetWindowTest, FollowsWhatOthersChange) {
    instance.lastPreset.Set({2});
    Open();
    EXPECT_EQ(List(Presets()), "B >C ");
    TestInstance other;
    other.library.Delete(other.Folder().subItems.front());
    other.Add(other.Folder(), "D", 4);
    screen.Advance(1100);
    Pump();
    EXPECT_EQ(List(Folders()), "Default >Drums Loud ");
    EXPECT_EQ(List(Presets()), ">C D ");
}

/** Two new folders have the same name until the user gives them others. */
TEST_F(NPresetWindowTest, StaysInTheSecondFolderOfAName) {
    Open(R"(<presets><Directory Name="New"><preset name="A"/></Directory><Directory Name="New"/></presets>)");
    SelectFolder(2);
    TestInstance other;
    other.library.AddFolder(other.library.Presets(), "Drums");
    screen.Advance(1100);
    Pump();
    EXPECT_EQ(List(Folders()), "Default New >New Drums ");
    EXPECT_EQ(List(Presets()), "");
}

TEST_F(NPresetWindowTest, ShowsTheFirstFolderOfAnotherInstance) {
    Open("<presets/>");
    TestInstance other;
    other.library.AddFolder(other.library.Presets(), "Drums");
    screen.Advance(1100);
    Pump();
    EXPECT_EQ(List(Folders()), ">Default Drums ");
}

TEST_F(NPresetWindowTest, ShowsWhatIsLeftOfADamagedFile) {
    const std::string damaged(document.substr(0, document.find("C") + 1));
    Open(damaged);
    SelectFolder(1);
    EXPECT_EQ(List(Presets()), ">B ");
    Press(Presets(), "Delete");
    Press(Front(), "Yes");
    TypeKey(NKey::Enter);
    EXPECT_EQ(List(Presets()), ">B ");
    EXPECT_EQ(home.Read(TestHome::file), damaged);

    Press(Presets(), "Delete");
    Press(Front(), "Yes");
    Press(Front(), "Yes");  // goes on with what is left
    EXPECT_EQ(List(Presets()), "");
    EXPECT_EQ(home.Read("Tarvik/Testpresets.xml.damaged"), damaged);
    EXPECT_EQ(instance.presets.File().Read().problem, "");
}

TEST_F(NPresetWindowTest, GetsPresetsOfOtherUsers) {
    const std::string offer = PresetOffer(
        R"(<presets><Directory Name="Drums"><preset name="D" ExchangeIndex="1"/></Directory></presets>)");
    WebServer server({offer, "HTTP/1.0 200 OK\n\nok\n"});
    NPluginConfiguration::Set(NPluginConfiguration::Switch::OnlinePresetExchange, true);
    Open(document, server.Address());
    SelectFolder(1);
    for (int wait = 0; wait < 500 && Presets().GetItemCount() < 3; ++wait) {
        NSleep(10);
        screen.Advance(100);
        Pump();
    }
    EXPECT_EQ(List(Folders()), "Default >Drums Loud ");
    EXPECT_EQ(List(Presets()), ">B C D ");
}
