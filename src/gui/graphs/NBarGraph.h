#pragma once

#include <functional>

#include "gui/graphs/NGraph.h"

/** A row of numbers as bars. */
class NBarGraph : public NGraph {
public:
    struct Bars {
        std::function<std::span<const float>()> get;
        double minimum = 0;
        double maximum = 1;
        double baseline = 0;  // where bars begin
    };
    explicit NBarGraph(Bars bars) : bars_(std::move(bars)) {}

    /** A bar is as wide as 1 on the horizontal axis. */
    NGraphRange GetRange() const override;
    void Paint(NDrawer& drawer) override;

private:
    const Bars bars_;
};
