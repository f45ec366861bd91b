#include <sys/stat.h>
#include <unistd.h>

#include "gui/draw/NPNGCodec.h"
#include "gui/lists/NDirectoryTreeControl.h"
#include "streams/NFile.h"
#include "streams/NStdFileStream.h"
#include "tests/gui/controls/ControlTest.h"

class NDirectoryTreeControlTest : public ControlTest {
protected:
    void MakeFolder(const NString& path) { NFile::CreatePath(NFile::CombinePath(folder.Path(), path)); }
    std::string GetRows() const {
        std::string rows;
        for (int i = 0; i < tree->GetItemCount(); ++i) rows += NToUTF8(tree->GetRow(i).GetText()) + " ";
        return rows;
    }
    NDirectoryTreeControl& Show(const NString& path) {
        tree = &window.Add<NDirectoryTreeControl>("tree", path);
        tree->SetSize({300, 400});
        ControlTest::Show();
        return *tree;
    }

    NDirectoryTreeControl* tree = nullptr;
};

TEST_F(NDirectoryTreeControlTest, ReadsFoldersWhenTheyAreOpened) {
    for (const char* path : {"b/Inner", "A", "c/d/e"}) MakeFolder(NString::Borrow(path));
    folder.Write("file.txt", "");
    folder.Write("A/.dirsettings", R"(<Settings font="bold"/>)");
    folder.Write("c/.dirsettings", "<<<");
    Show(folder.Path());
    EXPECT_EQ(GetRows(), "Root A b c ");
    EXPECT_EQ(tree->GetRow(1).GetContent()->font, NStdFont::Bold);
    EXPECT_FALSE(tree->GetItem(1).HasChildren());
    EXPECT_TRUE(tree->GetItem(2).HasChildren());

    tree->SetItemOpen(tree->GetItem(2), true);
    EXPECT_EQ(GetRows(), "Root A b Inner c ");
    MakeFolder("b/New");
    tree->SetItemOpen(tree->GetItem(2), false);
    tree->SetItemOpen(tree->GetItem(2), true);
    EXPECT_EQ(GetRows(), "Root A b Inner New c ");
}

TEST_F(NDirectoryTreeControlTest, SelectsTheNearestFolderThatIsThere) {
    MakeFolder("Presets/Drums");
    Show(folder.Path());
    EXPECT_TRUE(tree->SelectPath("presets/DRUMS/Gone/Too"));
    EXPECT_EQ(tree->GetSelectedPath(), NFile::CombinePath(folder.Path(), "Presets/Drums"));
    EXPECT_TRUE(tree->SelectPath("nothing"));
    EXPECT_EQ(tree->GetSelectedPath(), folder.Path());

    tree->SetRootPath({});
    EXPECT_TRUE(tree->SelectPath(NFile::CombinePath(folder.Path(), "Presets")));
    EXPECT_EQ(tree->GetSelectedPath(), NFile::CombinePath(folder.Path(), "Presets"));
}

TEST_F(NDirectoryTreeControlTest, IsNotStoppedByAFolderThatCannotBeRead) {
    MakeFolder("a/lost");
    MakeFolder("b");
    Show(folder.Path());
    NFile::RemoveDirectory(NFile::CombinePath(folder.Path(), "a/lost"));
    NFile::RemoveDirectory(NFile::CombinePath(folder.Path(), "a"));
    tree->SetItemOpen(tree->GetItem(1), true);
    EXPECT_EQ(GetRows(), "Root a b ");
    TypeKey(NKey::End);
    EXPECT_EQ(tree->GetFocusedIndex(), 2);
    MakeFolder("a/found");
    tree->SetItemOpen(tree->GetItem(1), true);
    EXPECT_EQ(GetRows(), "Root a found b ");
}

TEST_F(NDirectoryTreeControlTest, ComesBackAsItWasLeft) {
    MakeFolder("a/b");
    MakeFolder("c/d");
    Show(folder.Path());
    tree->SelectPath("c/d");
    NXMLItem state;
    tree->SaveState(state);
    tree->SetRootPath(folder.Path());
    tree->LoadState(state);
    EXPECT_EQ(GetRows(), "Root a c d ");
    EXPECT_EQ(tree->GetSelectedPath(), NFile::CombinePath(folder.Path(), "c/d"));
}

TEST_F(NDirectoryTreeControlTest, ShowsFoldersWithTheirOwnIcons) {
    for (const char* path : {"plain", "own/inside", "damaged", "huge"}) MakeFolder(NString::Borrow(path));
    const auto write = [&](const char* path, NSize size) {
        NStdFileStream file(folder.Path(path), NStdFileStream::Mode::Create);
        NPNGCodec::Write(NBitmap(size), file);
        file.Close();
    };
    write("own/.directoryicon", {64, 32});
    write("huge/.directoryicon", {2000, 1});
    folder.Write("damaged/.directoryicon", "no image");
    Show(folder.Path());
    tree->SelectPath("own/inside");
    EXPECT_EQ(GetRows(), "Root damaged huge own inside plain ");
    for (const int row : {1, 2, 5})
        EXPECT_EQ(std::get<NStdIcon>(tree->GetRow(row).GetContent()->image), NStdIcon::Directory) << row;
    for (const int row : {3, 4})
        EXPECT_EQ(std::get<const NBitmap*>(tree->GetRow(row).GetContent()->image)->GetSize(), NSize(16, 8));
}
