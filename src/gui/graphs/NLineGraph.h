#pragma once

#include <functional>

#include "gui/graphs/NGraph.h"

/**
 * A line through the whole area, at the place of a value on an axis. The user changes the value by dragging
 * it.
 */
class NLineGraph : public NGraph {
public:
    /** Places go from 0 to 1 on the whole axis. */
    struct Value {
        std::function<std::optional<double>()> getPlace;  // nothing while there is no line
        std::function<void(double place)> setPlace;
        std::function<NString()> getText;
        std::function<void(bool isHeld)> setHeld = [](bool) {};  // with the mouse
    };
    NLineGraph(NAxis axis, NStdColor lineColor, Value value) : axis_(axis), value_(std::move(value)) {
        color = lineColor;
    }

    ~NLineGraph() override { NLineGraph::EndDrag(); }

    void Paint(NDrawer& drawer) override;
    NString GetHint() const override { return isDragged_ ? value_.getText() : NString(); }
    bool ProcessEvent(const NSystemEvent& event) override;
    bool BeginDrag(const NSystemEvent& event) override;
    void Drag(const NSystemEvent& event) override;
    void EndDrag() override;
    std::optional<NStdCursor> GetCursor(NPoint position) const override;

private:
    std::optional<int> FindPixel() const;
    bool IsNear(NPoint position) const;

    const NAxis axis_;
    const Value value_;
    bool isDragged_ = false;
    bool isHovered_ = false;
};
