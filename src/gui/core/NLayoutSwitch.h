#pragma once

#include "gui/core/NLayout.h"

/** Controls of which one is visible at a time. There is always room for the largest. */
class NLayoutSwitch : public NLayout {
public:
    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;
};
