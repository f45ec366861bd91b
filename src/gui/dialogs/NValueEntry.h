#pragma once

#include "gui/dialogs/NEditTextDialog.h"

class NControlValue;
class NValue;
class NWindows;

/** Opens beside a control, for a value that the user types. The control stays usable meanwhile. */
class NValueEntry : public NEditTextDialog {
public:
    NValueEntry(NControlValue& control, NValue& value);

    /** Has the values of all controls typed into it from now on. */
    static void Install(NWindows& windows);

private:
    void TakeText(const NOnItemParams<NString>& entered);
    void PlaceBesideControl();

    NControlValue& control_;
    NValue& value_;
};
