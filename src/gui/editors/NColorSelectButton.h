#pragma once

#include "gui/editors/NColorButton.h"

/**
 * Lets the user choose its colour in a window. OnNotify tells of each colour that is tried there, and of the
 * one that stays: cancelling brings back the first.
 */
class NColorSelectButton : public NColorButton {
public:
    explicit NColorSelectButton(NControl& parent, NString name = {}, NColor* color = nullptr);

private:
    void ChooseColor();
    void TryColor(const NOnNotifyParams& params);
};
