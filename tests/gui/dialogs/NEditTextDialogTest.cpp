#include "gui/dialogs/NEditTextDialog.h"
#include "tests/gui/dialogs/DialogTest.h"

class NEditTextDialogTest : public DialogTest {};

TEST_F(NEditTextDialogTest, LongTextsGetTheRoomOfALargerWindow) {
    NEditTextDialog dialog(&window, "text", {.info = "Tell us", .isMultiline = true});
    dialog.Show();
    const int before = Find(dialog, "Editor").GetSize().height;
    dialog.SetSize(dialog.GetSize() + NSize{0, 150});
    Pump();
    EXPECT_EQ(Find(dialog, "Editor").GetSize().height, before + 150);
}
