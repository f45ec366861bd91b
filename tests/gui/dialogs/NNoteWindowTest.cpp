#include "gui/dialogs/NNoteWindow.h"
#include "tests/gui/dialogs/DialogTest.h"

class NNoteWindowTest : public DialogTest {
protected:
    void Open() {
        Start([this] {
            NNoteWindow form(&window, "note");
            isConfirmed = form.ShowModal() == NModalValue::Ok;
            email = form.GetEmail();
            note = form.GetNote();
        });
    }

    bool isConfirmed = false;
    NString email, note;
};

TEST_F(NNoteWindowTest, RemembersTheSenderButNotTheNote) {
    Open();
    Type("ada@example.com");
    TypeKey(NKey::Tab);
    Type("It pumps.");
    TypeKey(NKey::Enter);
    Type("A lot.");
    TypeKey(NKey::Tab);
    TypeKey(NKey::Enter);
    EXPECT_TRUE(isConfirmed);
    EXPECT_EQ(email, "ada@example.com");
    EXPECT_EQ(note, "It pumps.\nA lot.");

    Open();
    TypeKey(NKey::Escape);
    EXPECT_FALSE(isConfirmed);
    EXPECT_EQ(email, "ada@example.com");
    EXPECT_EQ(note, "");
}

TEST_F(NNoteWindowTest, StaysOpenWhileAnotherWindowIsUsed) {
    Open();
    UseAnotherWindow();
    EXPECT_TRUE(IsRunning());
    ClickOn("cancelbutton");
    EXPECT_FALSE(IsRunning());
}
