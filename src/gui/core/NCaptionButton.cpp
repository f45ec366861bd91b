#include "gui/core/NCaptionButton.h"

NCaptionButton::NCaptionButton(NString buttonName, NContentDataRef buttonCaption, bool canBeSwitched,
                               NValueStorage<bool> buttonState)
    : name(std::move(buttonName)),
      caption(std::move(buttonCaption)),
      state(buttonState),
      isSwitchable(canBeSwitched) {}
