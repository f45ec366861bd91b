#include "gui/core/NControl.h"

NCaptionButton::NCaptionButton(NControl& control, NString buttonName, NContentDataRef buttonCaption,
                               bool canBeSwitched, NValueStorage<bool> buttonState)
    : name(std::move(buttonName)),
      caption(std::move(buttonCaption)),
      state(buttonState),
      isSwitchable(canBeSwitched),
      control_(control) {}

void NCaptionButton::SetEnabled(bool isEnabled) {
    if (isEnabled == isEnabled_) return;
    isEnabled_ = isEnabled;
    control_.UpdateLayout();
}
