#pragma once

#include "dsp/NLoudnessDistribution.h"
#include "gui/graphs/NGraph.h"

/** How often each level was reached: levels upwards, their shares to the right. */
class NLoudnessDistributionGraph : public NGraph {
public:
    NLoudnessDistribution::Curve curve;
    bool showsRange = false;

    NGraphRange GetRange() const override { return {{0, NLoudnessDistribution::lowestLevel}, {1, 0}}; }
    void Paint(NDrawer& drawer) override;

private:
    void PaintRange(NDrawer& drawer) const;
};
