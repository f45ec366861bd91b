#pragma once

#include "gui/controls/NScroller.h"
#include "gui/core/NWindow.h"

/** Shows a long text, which can be scrolled. */
class NViewer : public NScroller {
public:
    /** It can ask for a pleasant size, with short lines and no more than half of the screen high. */
    explicit NViewer(NControl& parent, NString name = {}, NContentDataRef content = "",
                     bool hasPleasantSize = false);

    NSize GetContentSize() override;

private:
    const NContentDataRef content_;
    const bool hasPleasantSize_;
};

/** A window with a text and an OK button. */
class NViewerWindow : public NWindow {
public:
    /** Without a title it is "Information". */
    NViewerWindow(NControl* owner, NString name, NContentDataRef content, NString title = {});

protected:
    NLayout& GetButtonRow() const { return *buttonRow_; }

private:
    NLayout* buttonRow_;
};
