#include "gui/core/NForcedCursor.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "tests/gui/dialogs/DialogTest.h"

class NMessageDialogWindowTest : public DialogTest {};

TEST_F(NMessageDialogWindowTest, ReturnsTheAnswer) {
    struct Case {
        bool isYesDefault;
        std::vector<int> keys;
        bool answer;
    };
    const Case cases[] = {
        {false, {NKey::Enter}, false},
        {true, {NKey::Enter}, true},
        {false, {NKey::Escape, NKey::Tab, NKey::Enter}, true},
    };
    for (const auto& [isYesDefault, keys, expected] : cases) {
        std::optional<bool> answer;
        Start([&] { answer = NMessageDialogWindow::ShowQuestion("Really?", &window, isYesDefault); });
        EXPECT_EQ(GetDialog().GetCaption(), "Question");
        for (const int key : keys) TypeKey(key);
        EXPECT_EQ(answer, expected);
    }
}

TEST_F(NMessageDialogWindowTest, AsksBeforeAWindowClosesThatWantsIt) {
    NMessageDialogWindow::Install(windows);
    window.asksBeforeClosing = true;
    for (const bool closes : {false, true}) {
        TypeKey(NKey::Escape);
        EXPECT_EQ(GetDialog().GetCaption(), "Question");
        if (closes) TypeKey(NKey::Tab);
        TypeKey(NKey::Enter);
        EXPECT_EQ(window.IsWindowVisible(), !closes);
    }
}

TEST_F(NMessageDialogWindowTest, StaysNarrowWhateverPathItTellsOf) {
    NString path;
    while (path.Length() < 400) path += "folder";
    NMessageDialogWindow message(&window, "Error", path, NStdBitmap::Exclamation);
    message.Show();
    EXPECT_LE(message.GetSize().width, 700);
    const NControl& text = Find<NControlContent>(message, "Info");
    EXPECT_GE(text.GetSize().height, 4 * TestStyle::fontHeight) << "all of it has room";
}

TEST_F(NMessageDialogWindowTest, ShowsAnErrorWithAFreeCursor) {
    NMessageDialogWindow::Install(windows);
    Start([&] {
        const NForcedCursor busy(NStdCursor::Wait);
        windows.showError(window, "The disk is full.");
        EXPECT_EQ(windows.GetForcedCursor(), NStdCursor::Wait);
    });
    EXPECT_EQ(windows.GetForcedCursor(), std::nullopt);
    EXPECT_EQ(Find<NControlContent>(GetDialog(), "Info").GetText(), "The disk is full.");
    TypeKey(NKey::Escape);
    EXPECT_FALSE(IsRunning());
}
