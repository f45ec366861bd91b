#pragma once

#include "gui/controls/NControlValue.h"

/** A slider. With a maximum it sets a range: the left button its lower end, the right one its upper end. */
class NTracker : public NControlValue {
public:
    explicit NTracker(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {},
                      NObjectHolder<NValue> maximum = {});

    bool showsNumber = true;  // in a field of its own, where the style has one and there is room

    NStretch GetLayoutFlags() const override { return {.width = true}; }
    NControlDescription GetDescription() const override;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;
    bool IsOnText(NPoint position) const override;
};
