#pragma once

#include <functional>

#include "gui/core/NControl.h"

class NSignalGenerator;

/** Shows one period of a signal generator. */
class NSignalGeneratorViewer : public NControl {
public:
    /** The generator has to live as long. */
    NSignalGeneratorViewer(NControl& parent, NString name, const NSignalGenerator& generator);

    /** Lets the user shift the period, by up to a whole one in both directions. */
    std::function<void(double phase)> setPhase;

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {true, true}; }

protected:
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    void OnCaptureReleased() override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    void Drag(NPoint position);
    void MovePhase(double way);

    const NSignalGenerator& generator_;
    std::optional<NPoint> lastMouse_;  // where the mouse was last, while the period is dragged
};
