#pragma once

#include "gui/controls/NAxisRenderer.h"
#include "gui/core/NControl.h"

/** A scale beside what it measures. It lies along the longer side of the control. */
class NStaticAxis : public NControl {
public:
    /** The renderer has to live as long. Without one it stays empty. */
    explicit NStaticAxis(NControl& parent, NString name = {}, const NAxisRenderer* renderer = nullptr);

    bool showsTicks = true;
    bool isMirrored = false;  // has its ticks at the left or at the top
    // In design units.
    int tickLength = 2;
    int gap = 10;  // between labels

    NSize GetContentSize() override;

protected:
    void PaintContent(NDrawer& drawer) override;

private:
    /** Cuts so many pixels off the edge of a rectangle that has the ticks. */
    NRect CutStrip(NRect& rectangle, NAxis across, int extent) const;

    const NAxisRenderer* const renderer_;
};
