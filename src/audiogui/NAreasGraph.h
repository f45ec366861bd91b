#pragma once

#include "audiogui/NEditSource.h"
#include "dsp/NEqualizer.h"
#include "gui/graphs/NGraph.h"

/** Marks ranges of frequencies, as those of instruments: bars with names, in rows behind the curves. */
class NAreasGraph : public NGraph {
public:
    explicit NAreasGraph(const NEditSource<NEqualizer>& source) : source_(source) {}

    void Paint(NDrawer& drawer) override;

private:
    struct Area {
        NString name;
        double first;  // decimal logarithms of hertz
        double last;
        NColor color;
        int row;  // the lowest one
        int rowCount;
    };
    static std::vector<Area> Read(const NXMLItem& settings);
    static std::pair<int, int> GetRows(std::span<const Area> areas);
    void PaintArea(NDrawer& drawer, const Area& area, const NRect& bar, int alpha) const;

    const NEditSource<NEqualizer>& source_;
};
