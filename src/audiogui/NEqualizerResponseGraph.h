#pragma once

#include "audiogui/NEqualizerSource.h"
#include "gui/graphs/NGraph.h"

/** The gain of an equalizer in decibels, over the decimal logarithm of the frequency. */
class NEqualizerResponseGraph : public NGraph {
public:
    static constexpr NGraphRange range = {{NLog10Of20, -24}, {NLog10Of20000, 24}};

    explicit NEqualizerResponseGraph(const NEqualizerSource& source) : source_(source) {}

    NGraphRange GetRange() const override { return range; }
    void Paint(NDrawer& drawer) override;

private:
    void CopyFilters();

    const NEqualizerSource& source_;
    NEqualizer shown_;
    double sampleRate_ = 0;
};
