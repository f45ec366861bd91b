#include "gui/controls/NEdit.h"
#include "gui/dialogs/NFileDialog.h"
#include "streams/NFile.h"
#include "tests/gui/dialogs/DialogTest.h"
#include "tests/streams/EnvironmentVariable.h"

class NFileDialogTest : public DialogTest {
protected:
    using Mode = NFileDialog::Mode;

    NFileDialogTest() {
        std::filesystem::create_directories(folder / "songs/old");
        for (const char* const name :
             {"songs/Beat.wav", "songs/beat.WAV", "songs/Clap.wav", "songs/Notes.txt"})
            folder.Write(name, name);
    }

    void Open(Mode mode, NList<NFileFilter> filters = {{"Waves", {"wav"}}}) {
        path = {};
        Start([this, mode, filters] {
            NFileDialog dialog(&window, "songio", "Song", mode, filters);
            if (isFirst) dialog.SetPath(folder.Path("songs"));
            isFirst = false;
            path = dialog.Run();
        });
    }
    NFileListBox& GetList() const { return Find<NFileListBox>(GetDialog(), "FileList"); }
    std::string GetRows() const {
        std::string rows;
        for (int i = 0; i < GetList().GetItemCount(); ++i)
            rows += NToUTF8(GetList().GetRow(i).GetContent()->GetText()) + " ";
        return rows;
    }
    void Enter(const NString& text) {
        Type(text);
        TypeKey(NKey::Enter);
    }
    NString GetMessage() const { return Find<NControlContent>(GetDialog(), "Info").GetText(); }

    bool isFirst = true;
    std::optional<NString> path;
};

TEST_F(NFileDialogTest, AsksBeforeAFileIsReplaced) {
    Open(Mode::Save);
    Enter("Clap");
    EXPECT_EQ(GetMessage(),
              "Are you sure you want to overwrite the file \"" + folder.Path("songs/Clap.wav") + "\"?");
    TypeKey(NKey::Enter);
    EXPECT_TRUE(IsRunning());
    ClickOn("filename");
    TypeKey(NKey::End);
    Type("2");
    TypeKey(NKey::Tab);  // to "Ok"
    TypeKey(NKey::Enter);
    EXPECT_EQ(path, folder.Path("songs/Clap2.wav"));
}

TEST_F(NFileDialogTest, RefusesWhatIsNoFile) {
    Open(Mode::Save, {});
    const auto expectRefusal = [&](const char* name, const char* missing) {
        Find<NEdit>(GetDialog(), "filename").SetExactText(NString::Borrow(name));
        TypeKey(NKey::Enter);
        EXPECT_EQ(GetMessage(), "You have to select a " + NString::Borrow(missing) + ".");
        TypeKey(NKey::Enter);
        EXPECT_TRUE(IsRunning());
    };
    expectRefusal("", "file");
    expectRefusal("old", "file");
    Click(Find(GetDialog(), "0"));  // Root
    expectRefusal("new", "directory");
    TypeKey(NKey::Escape);
    EXPECT_FALSE(IsRunning());
    EXPECT_FALSE(path);
}

TEST_F(NFileDialogTest, LoadsTheSelectedFileAndComesBackToIt) {
    const NList<NFileFilter> filters = {{"Texts", {"txt"}}, {"Waves", {"wav", "aif"}}};
    Open(Mode::Load, filters);
    EXPECT_EQ(GetRows(), "Notes ");
    ClickOn("filter");
    TypeKey(NKey::Down);
    TypeKey(NKey::Enter);
    EXPECT_EQ(GetRows(), "Beat.wav beat.WAV Clap.wav ");
    GetList().TakeFocus();
    TypeKey(NKey::Down);
    const NString chosen = GetList().GetFocusedFileName();
    ClickOn("okbutton");
    EXPECT_EQ(path, folder.Path("songs/" + NToUTF8(chosen)));

    for (int round = 0; round < 2; ++round) {
        Open(Mode::Load, filters);
        EXPECT_EQ(GetList().GetFocusedFileName(), chosen);
        GetList().TakeFocus();
        TypeKey(NKey::Up);
        TypeKey(NKey::Escape);  // a look around is not remembered
    }

    std::filesystem::remove_all(folder / "songs");
    Open(Mode::Load, filters);
    EXPECT_EQ(Find<NEdit>(GetDialog(), "path").GetText(), folder.Path());
    TypeKey(NKey::Escape);
    EXPECT_FALSE(IsRunning());
}

TEST_F(NFileDialogTest, LoadsNoFileThatWasNotSeen) {
    folder.Write("songs/old/a.wav", "");
    Open(Mode::Load);
    Find<NEdit>(GetDialog(), "path").SetExactText(folder.Path("songs/old"));
    ClickOn("okbutton");
    EXPECT_TRUE(IsRunning());
    EXPECT_EQ(GetRows(), "a ");
    ClickOn("okbutton");
    EXPECT_EQ(path, folder.Path("songs/old/a.wav"));
}

TEST_F(NFileDialogTest, GoesToATypedPath) {
    Open(Mode::Save);
    NEdit& edit = Find<NEdit>(GetDialog(), "path");
    EXPECT_EQ(edit.GetText(), folder.Path("songs"));
    Find<NDirectoryPanel>(GetDialog(), "DirectoryTree").SetRootPath("/");  // as "Drives" does
    Pump();
    edit.TakeFocus();
    edit.SetExactText(folder.Path("songs/old"));
    TypeKey(NKey::Enter);
    EXPECT_EQ(GetRows(), "");
    std::filesystem::create_directory(folder / "songs/new");
    UseAnotherWindow();  // to copy it
    ClickOn("path");
    edit.SetExactText(folder.Path("songs//old/../new"));
    TypeKey(NKey::Enter);
    EXPECT_EQ(edit.GetText(), folder.Path("songs/new"));
    edit.SetExactText(folder.Path("gone"));
    TypeKey(NKey::Enter);
    EXPECT_EQ(GetMessage(), "Sorry, this directory is not accessible.");
    TypeKey(NKey::Enter);
    TypeKey(NKey::Escape);
}

TEST_F(NFileDialogTest, RenamesAndDeletesFiles) {
    Open(Mode::Save);
    const auto rename = [&](const NString& name) {
        Click(Find(GetList(), "rename"));
        Enter(name);
    };
    GetList().SetFocusedItem(GetList().FindItemByText("Clap.wav"));
    rename("  Snare ");
    EXPECT_EQ(GetList().GetFocusedFileName(), "Snare.wav");
    EXPECT_EQ(folder.Read("songs/Snare.wav"), "songs/Clap.wav");
    rename("Beat");
    EXPECT_TRUE(GetMessage().StartsWith("Could not rename file"));
    TypeKey(NKey::Enter);
    EXPECT_EQ(folder.Read("songs/Beat.wav"), "songs/Beat.wav");

    GetList().SetFocusedItem(GetList().FindItemByText("beat.WAV"));
    Click(Find(GetList(), "delete"));
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_EQ(GetRows(), "Beat Snare ");
    EXPECT_TRUE(std::filesystem::exists(folder / "songs/Beat.wav"));
    TypeKey(NKey::Escape);
}

TEST_F(NFileDialogTest, ManagesFoldersButNeverTheRoot) {
    Open(Mode::Save);
    auto& tree = Find<NDirectoryPanel>(GetDialog(), "DirectoryTree");
    Click(Find(tree, "create"));
    Enter(" new ");
    EXPECT_EQ(tree.GetSelectedPath(), folder.Path("songs/new"));
    Click(Find(tree, "rename"));
    Enter("renamed");
    EXPECT_EQ(tree.GetSelectedPath(), folder.Path("songs/renamed"));

    std::filesystem::create_directory_symlink(folder / "songs/old", folder / "songs/renamed/link");
    folder.Write("songs/old/kept", "");
    Click(Find(tree, "delete"));
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_FALSE(std::filesystem::exists(folder / "songs/renamed"));
    EXPECT_TRUE(std::filesystem::exists(folder / "songs/old/kept"));
    EXPECT_EQ(tree.GetSelectedPath(), folder.Path("songs/old"));  // the row above

    tree.SetRootPath(folder.Path());
    Pump();
    EXPECT_FALSE(Find(tree, "delete").IsEnabledRecursive());
    EXPECT_FALSE(Find(tree, "rename").IsEnabledRecursive());
    TypeKey(NKey::Escape);
}

TEST_F(NFileDialogTest, ActsOnTheFolderThatIsShown) {
    const EnvironmentVariable home("HOME", folder / "songs");
    Open(Mode::Save);
    auto& tree = Find<NDirectoryPanel>(GetDialog(), "DirectoryTree");
    const auto expectShown = [&](const NString& selected, bool canDelete) {
        Pump();
        EXPECT_EQ(tree.GetSelectedPath(), selected);
        EXPECT_EQ(Find<NEdit>(GetDialog(), "path").GetText(), selected);
        EXPECT_EQ(GetList().GetPath(), selected);
        EXPECT_EQ(Find(tree, "delete").IsEnabledRecursive(), canDelete);
        EXPECT_EQ(Find(tree, "rename").IsEnabledRecursive(), canDelete);
    };
    tree.SetRootPath({});
    Find<NFileSelector>(GetDialog(), "fileselector").SetPath(folder.Path("songs/old"));
    expectShown(folder.Path("songs/old"), true);
    tree.SetItemOpen(*tree.GetSelectedItem()->GetParent(), false);
    expectShown(folder.Path("songs"), false);
    tree.SetItemOpen(*tree.GetSelectedItem()->GetParent(), false);
    expectShown(folder.Path(), false);

    Find<NEdit>(GetDialog(), "path").SetExactText(folder.Path("songs/old"));
    Find<NEdit>(GetDialog(), "filename").SetExactText("New");
    ClickOn("okbutton");
    EXPECT_EQ(path, folder.Path("songs/old/New.wav"));
}

TEST_F(NFileDialogTest, RefusesNamesThatLeadElsewhere) {
    Open(Mode::Save);
    auto& tree = Find<NDirectoryPanel>(GetDialog(), "DirectoryTree");
    const auto expectRefusal = [&](const std::string& name) {
        EXPECT_EQ(GetMessage(), NFromUTF8("\"" + name + "\" cannot be the name of a file or folder."));
        TypeKey(NKey::Enter);
    };
    for (const char* const button : {"create", "rename"}) {
        for (const char* const name : {"Drums 1/2", "../x", ".."}) {
            tree.SelectPath(folder.Path("songs/old"));
            Pump();
            Click(Find(tree, NString::Borrow(button)));
            Enter(NString::Borrow(name));
            expectRefusal(name);
        }
    }
    GetList().SetFocusedItem(0);
    Find<NEdit>(GetDialog(), "filename").SetExactText("../x");
    ClickOn("okbutton");
    expectRefusal("../x.wav");
    TypeKey(NKey::Escape);
    EXPECT_TRUE(is_empty(folder / "songs/old"));
    EXPECT_FALSE(exists(folder / "songs/x"));
}

TEST_F(NFileDialogTest, ShowsTheFirstFolderInTheRoot) {
    Open(Mode::Save);
    auto& tree = Find<NDirectoryPanel>(GetDialog(), "DirectoryTree");
    tree.SetRootPath(folder.Path("songs/old"));
    Pump();
    EXPECT_EQ(tree.GetItemCount(), 1);
    Click(Find(tree, "create"));
    Enter("first");
    EXPECT_EQ(tree.GetSelectedPath(), folder.Path("songs/old/first"));
    TypeKey(NKey::Escape);
}

TEST_F(NFileDialogTest, SortsFilesByTheNamesThatItShows) {
    folder.Write("songs/Beat 2.wav", "");
    Open(Mode::Load);
    EXPECT_TRUE(GetRows().ends_with("eat Beat 2 Clap ")) << GetRows();
    TypeKey(NKey::Escape);
}

TEST_F(NFileDialogTest, TheListOfFilesCanStandAlone) {
    auto& selector =
        window.Add<NFileSelector>("files", folder.Path("songs"), NFileSelectorParts{.hasTree = false});
    selector.SetSize({400, 300});
    Pump();
    EXPECT_EQ(selector.GetList().GetItemCount(), 4);
    EXPECT_GT(selector.GetList().GetSize().width, 380);
}
