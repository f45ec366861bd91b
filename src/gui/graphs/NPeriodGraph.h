#pragma once

#include <vector>

#include "gui/graphs/NGraph.h"

/** One period of a signal, filled from a baseline on. */
class NPeriodGraph : public NGraph {
public:
    double baseline = 0;
    void SetPeriod(std::vector<float> samples);

    NGraphRange GetRange() const override { return {{0, -1}, {1, 1}}; }
    void Paint(NDrawer& drawer) override;

    /** Elsewhere than in a graph editor: levels go from -1 at the bottom of the area to 1 at its top. */
    static void PaintPeriod(NDrawer& drawer, const NRect& area, std::span<const float> samples, NColor color);

private:
    static void PaintPeriod(NDrawer& drawer, const NRect& area, const NGraphMapping& mapping,
                            std::span<const float> samples, double baseline, NColor color);

    std::vector<float> samples_;
};
