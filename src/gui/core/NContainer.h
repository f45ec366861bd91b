#pragma once

#include "gui/core/NPanel.h"

class NControlValue;
class NStatic;
class NValue;

/** A panel that is filled like a form, in a grid of two columns: labels, and what they stand for. */
class NContainer : public NPanel {
public:
    enum class ValueControl { Tracker, Knob, ValueButton };

    explicit NContainer(NControl& parent, NString name = {});

    /** Comes before the control that it names. */
    NStatic& AddLabel(NContentDataRef label, const NControl& control);

    /** Edits a value, which has to live as long. Knobs carry their caption themselves. */
    NControlValue& AddValueControl(ValueControl kind, NString caption, NString name, NValue& value);
};
