#pragma once

#include "audiogui/NEditSource.h"
#include "dsp/NEqualizer.h"
#include "gui/graphs/NGraph.h"

/** The gain of an equalizer in decibels, over the decimal logarithm of the frequency. */
class NEqualizerResponseGraph : public NGraph {
public:
    static constexpr NGraphRange range = {{NLog10Of20, -24}, {NLog10Of20000, 24}};

    explicit NEqualizerResponseGraph(const NEditSource<NEqualizer>& source) : source_(source) {}

    double highestGain = range.last.y;  // that is shown, and the lowest one below 0
    double baseGain = 0;                // where the filling begins
    bool hasLine = true;
    bool isThick = false;  // the line
    bool isFilled = true;
    int fillingAlpha = 100;

    NGraphRange GetRange() const override {
        return {{range.first.x, -highestGain}, {range.last.x, highestGain}};
    }
    void Paint(NDrawer& drawer) override;

private:
    void CopyFilters();
    std::vector<NPointF> GetCurve(int firstColumn, int lastColumn) const;

    const NEditSource<NEqualizer> source_;
    NEqualizer shown_;
};
