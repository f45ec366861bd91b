#pragma once

#include <optional>

#include "dsp/NEnvelopeComputer.h"
#include "gui/graphs/NGraphEditor.h"

/** Where the parts of an envelope lie in a graph editor, and which one is under the mouse. */
class NEnvelopeLayout {
public:
    NEnvelopeLayout(NEnvelope envelope, const NGraphEditor& editor);

    const NEnvelope envelope;
    const NGraphMapping mapping;

    /** Moves a place in the envelope to the nearest lines of the grid, if that is how it is edited. */
    NPointF Snap(NPointF place) const;

    /** Where the curve is in a column, between the rows of pixels. */
    double GetRow(int column);

    // Points and circles that are out of sight are nowhere.

    std::optional<NPoint> FindPoint(int index) const;
    /** The circle that bends the curve from this point to the next. */
    std::optional<NPoint> FindCircle(int index);
    /** The columns between which the corner at a point is rounded, or some more. */
    struct Controller {
        NPoint point;  // may be out of sight
        int left;
        int right;
    };
    std::optional<Controller> FindController(int index) const;

    /** What the mouse can take. A line counts with the point where it begins. */
    struct Target {
        enum Part { None, Point, Circle, LeftController, RightController, Line } part = None;
        int index = -1;
    };
    enum class Search { All, Movable };
    Target Find(NPoint position, Search search);
    /** The controller there, even where a point lies above it. */
    Target FindController(NPoint position, Search search) const;

private:
    using ControlPoint = NEnvelope::ControlPoint;
    bool IsNear(NPoint position, std::optional<NPoint> place, int reach) const;
    bool IsLocked(int index, Search search) const;
    Target FindLine(NPoint position, Search search);

    const NGraphEditor& editor_;
    const int pointCount_;
    NEnvelopeComputer computer_;
};
