#pragma once

#include "core/NObjectHolder.h"
#include "gui/core/NPanel.h"

class NControlValue;
class NStatic;
class NValue;

/** A panel that is filled like a form, in a grid of two columns: labels, and what they stand for. */
class NContainer : public NPanel {
public:
    enum class ValueControl { Tracker, Knob, ValueButton };

    explicit NContainer(NControl& parent, NString name = {});

    /** Adds one with a frame and a caption to a layout of its parent. */
    static NContainer& AddPanel(NControl& parent, NLayout& layout, NString name, NString caption,
                                NCaptionType captionType = NCaptionType::Normal);

    /** Adds both to the last layout, the label in front. */
    NStatic& AddLabel(NContentDataRef label, NControl& control);

    /** Adds one that shows its name itself, and takes the place of a label, too. */
    void AddUnlabelled(NControl& control);

    /** Adds a part as large as a knob, where labels stand above their controls. */
    NContainer& AddKnobPlace(NString name);

    /** Makes a control for a value. Knobs carry their caption themselves, others get a label. */
    NControlValue& AddValueControl(ValueControl kind, NContentDataRef caption, NString name,
                                   NObjectHolder<NValue> value);
};
