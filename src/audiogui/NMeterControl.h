#pragma once

#include "audiogui/NBarMeter.h"
#include "gui/core/NPanel.h"

class NButton;

/** A meter as the user sees it: its name, some bars, and below them a box with a number. */
class NMeterControl : public NPanel {
public:
    void SetBarCount(int count);

    /** Shows what was measured last. */
    void Actualise() override = 0;
    /** Forgets the highest value, as a click on the box does. */
    virtual void ResetMaximum() = 0;

    NButton& GetBox() const { return box_; }

protected:
    /** There may be this many bars at most. */
    NMeterControl(NControl& parent, NString name, int barCount);

    NBarMeter& GetBar(int index) const { return *bars_[index]; }
    int GetBarCount() const { return barCount_; }
    void ShowNumber(const NString& number);

    virtual void ShowContextMenu() {}

private:
    NButton& box_;
    std::vector<NBarMeter*> bars_;
    int barCount_;
};
