#pragma once

#include "gui/controls/NControlValue.h"

/** A dial without a text. */
class NRotator : public NControlValue {
public:
    explicit NRotator(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {});

    NSize GetContentSize() override { return {}; }
    NControlDescription GetDescription() const override;

protected:
    NRotator(NControl& parent, NString name, NControlType type, NObjectHolder<NValue> value);
    void PaintContent(NDrawer&) override {}
};
