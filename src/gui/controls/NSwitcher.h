#pragma once

#include "gui/controls/NControlValue.h"

class NRepeaterButton;

/** One of several choices. A click opens the menu of them all, two arrows go through them. */
class NSwitcher : public NControlValue {
public:
    explicit NSwitcher(NControl& parent, NString name = {}, NObjectHolder<NValue> value = {});

    NStretch GetLayoutFlags() const override { return {.width = true}; }
    NControlDescription GetDescription() const override;

    NSize GetContentSize() override;

protected:
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    NRepeaterButton& AddArrow(NString name, NStdIcon icon);
    void StepUp() { Step(1); }
    void StepDown() { Step(-1); }
    void Step(int steps);
};
