#include "gui/dialogs/NEditTextDialog.h"
#include "platform/Desktop.h"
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

/** The click that has opened it gives its own window the focus, sooner or later. */
TEST_F(NEditTextDialogTest, OnlyALaterClickElsewhereClosesIt) {
    window.closesOnDeactivation = false;
    Start([this] { NEditTextDialog::Run(&window, "Preset", {}); });
    for (const bool isLater : {false, true}) {
        if (isLater) screen.Advance(1000);
        Desktop::Get().FocusChanged(window.GetSystemWindow().Id(), true);
        Pump();
        EXPECT_NE(IsRunning(), isLater);
    }
}
