#include "gui/dialogs/NValueEntry.h"

#include "core/NTranslate.h"
#include "gui/controls/NControlValue.h"
#include "gui/core/NWindows.h"

static NEditTextDialog::Options MakeOptions(const NControlValue& control, const NValue& value) {
    const bool isMaximum = &value == control.GetMaximum();
    return {.info = isMaximum ? NTranslate("Enter the new maximum value") : NTranslate("Enter the new value"),
            .filter = &value.GetCharFilter(),
            .accepts = [&value](const NString& text) { return value.Understands(text); }};
}

NValueEntry::NValueEntry(NControlValue& control, NValue& value)
    : NEditTextDialog(&control, value.GetText(), MakeOptions(control, value)),
      control_(control),
      value_(value) {
    savesStateFile = false;
    TextEntered.Connect<&NValueEntry::TakeText>(this);
    PlaceBesideControl();
}

/** Below it, or above where there is no room, so that the value can still be seen. */
void NValueEntry::PlaceBesideControl() {
    movesToScreenCenter = false;
    PrepareWindowForShow();
    const NPoint corner = control_.GetScreenOrigin();
    const auto [width, height] = control_.GetSize();
    const NRect area = NWindows::Get().GetWindowSystem().GetWorkArea(corner);
    const bool hasRoomBelow = corner.y + height + GetSize().height - 1 <= area.bottom;
    MoveIntoWorkArea(corner +
                     NPoint{(width - GetSize().width) / 2, hasRoomBelow ? height : -GetSize().height});
}

void NValueEntry::TakeText(const NOnItemParams<NString>& entered) { control_.SetText(value_, entered.item); }

void NValueEntry::Install(NWindows& windows) {
    windows.showValueEntry = [](NControlValue& control, NValue& value) {
        control.attachments.Attach(std::make_unique<NValueEntry>(control, value)).Show();
    };
}
