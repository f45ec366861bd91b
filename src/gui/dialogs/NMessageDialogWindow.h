#pragma once

#include "gui/controls/NButton.h"
#include "gui/core/NWindow.h"

class NWindows;

/**
 * Tells the user something, or asks a question, and waits.
 *
 *     const NString question = NTranslate("Are you sure you want to delete the selected preset?");
 *     if (NMessageDialogWindow::ShowQuestion(question, &list)) DeletePreset();
 */
class NMessageDialogWindow : public NWindow {
public:
    static void ShowInformation(NContentDataRef message, NControl* owner = nullptr, NString title = {});
    static void ShowError(NContentDataRef message, NControl* owner = nullptr, NString title = {});
    /** True when the answer is "Yes". */
    static bool ShowQuestion(NContentDataRef message, NControl* owner = nullptr, bool isYesDefault = false,
                             NString title = {});

    /** Has controls ask here, and tell what they could not do. */
    static void Install(NWindows& windows);

    NMessageDialogWindow(NControl* owner, NString title, NContentDataRef message, NStdBitmap image);

    /** Enter presses the default one, which has the focus. */
    void AddButton(NButton::Kind kind, bool isDefault);

private:
    NLayout& buttons_;
};
