#pragma once

#include "core/NAttachments.h"
#include "gui/content/NContentData.h"
#include "gui/core/NOnClickParams.h"
#include "values/NValueStorage.h"

class NControl;

/**
 * A button that a control shows in its caption. It is no control: the style makes one for it, which follows
 * the fields here with the next layout.
 */
class NCaptionButton : public NEventTarget {
public:
    NCaptionButton(NControl& control, NString name, NContentDataRef caption, bool isSwitchable = false,
                   NValueStorage<bool> state = {});

    bool IsEnabled() const { return isEnabled_; }
    void SetEnabled(bool isEnabled);

    const NString name;
    NContentDataRef caption;
    NContentDataRef switchedCaption;  // while it is on, with hasSwitchedCaption
    NValueStorage<bool> state;
    NString help;
    NSize minimalClientSize;

    bool isVisible = true;
    bool isSwitchable;           // its state is saved with that of the control
    bool isUnswitchable = true;  // one of a group can be switched off by another click
    bool hasSwitchedCaption = false;
    bool hasGapAfter = false;

    NAttachments attachments;

    /** Is called when it was clicked. */
    NEvent<NOnClickParams> OnClick;

private:
    NControl& control_;
    bool isEnabled_ = true;
};
