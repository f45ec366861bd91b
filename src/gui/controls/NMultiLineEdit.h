#pragma once

#include "gui/controls/NEdit.h"

/** An edit with several lines, which takes the height that it can get. */
class NMultiLineEdit : public NEdit {
public:
    explicit NMultiLineEdit(NControl& parent, NString name = {}, NString text = {},
                            bool hasKeyboardButton = true)
        : NEdit(parent, std::move(name), std::move(text), hasKeyboardButton) {
        placement.ratio.height = 100;
        SetMultiline(true);
    }
};
