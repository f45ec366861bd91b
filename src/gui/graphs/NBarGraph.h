#pragma once

#include <functional>

#include "gui/graphs/NGraph.h"

/** Numbers as bars. The user draws them with the left mouse button, and resets them with the right one. */
class NBarGraph : public NGraph {
public:
    struct Bars {
        std::function<std::vector<float>()> get;
        /** Replaces neighbours, from an index on. Without it they are only shown. */
        std::function<void(int first, std::span<const float> values)> replace = {};
        double minimum = 0;
        double maximum = 1;
        double baseline = 0;  // where bars begin, and what resetting means
    };
    explicit NBarGraph(Bars bars) : bars_(std::move(bars)) {}

    bool isPainted = true;  // not where another graph shows what the numbers mean
    void SetBaseline(double baseline) { bars_.baseline = baseline; }

    /** A bar is as wide as 1 on the horizontal axis. */
    NGraphRange GetRange() const override;
    void Paint(NDrawer& drawer) override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;

private:
    struct Place {
        int index;
        float value;
        bool operator==(const Place&) const = default;
    };
    Place GetPlace(NPoint position) const;
    void Draw(const Place& from, const Place& to);

    Bars bars_;
    bool isResetting_ = false;
    Place last_ = {};  // where the drag was last
};
