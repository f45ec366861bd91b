#pragma once

#include "gui/core/NWindow.h"

class NEdit;

/** A keyboard that opens over an edit, with an edit of its own for the same text. */
class NKeyboardWindow : public NWindow {
public:
    explicit NKeyboardWindow(NEdit& source);

    const NEdit& GetEdit() const { return edit_; }

private:
    NEdit& edit_;
};
