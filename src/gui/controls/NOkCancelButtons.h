#pragma once

#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"

/** Makes the row at the bottom of a dialog. Enter means its first button. */
struct NOkCancelButtons {
    explicit NOkCancelButtons(NControl& parent, bool withCancel = true);

    NLayoutBottom& layout;
    NButton& okButton;
    NButton* cancelButton = nullptr;
};

struct NCloseButton {
    explicit NCloseButton(NControl& parent);

    NLayoutBottom& layout;
    NButton& closeButton;
};
