#pragma once

#include "gui/controls/NButton.h"

/** Is pressed at once, and again and again while it is held, faster each time. */
class NRepeaterButton : public NButton {
public:
    using NButton::NButton;

protected:
    void BeginPress(const NSystemEvent& event) override;
    void EndPress(const NSystemEvent& event, bool isInside) override;
    void Refresh() override;

private:
    void PressAgainIn(int intervalMs);

    int intervalMs_ = 0;
};
