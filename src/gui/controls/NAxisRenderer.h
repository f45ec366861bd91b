#pragma once

#include <vector>

#include "gui/content/NContentData.h"
#include "gui/draw/NAxis.h"

/** The marks of a scale. It finds places for their labels along an edge, so that none overlap. */
class NAxisRenderer {
public:
    struct Mark {
        NContentDataRef label;
        double value;                          // from 0 at the start of the scale to 1 at its end
        std::vector<double> minorValues = {};  // for lines up to the next mark
    };
    std::vector<Mark> marks;  // from the start on
    bool hasGridLines = false;
    bool thinsEvenly = false;  // every second, fourth or eighth mark keeps its label where not all have room

    /** The part of the scale that is seen. */
    struct View {
        double start;
        double end;

        double GetPositionOf(double value) const { return (value - start) / (end - start); }
        /** The whole scale shows also marks beyond its ends. */
        bool Shows(double value) const {
            const bool isWhole = start == 0 && end == 1;
            return isWhole || (value >= start && value < end);
        }
    };

    struct Label {
        NContentDataRef content;
        double pixel;  // of its mark, along the axis
        NRect rectangle;
    };
    struct Line {
        double pixel;
        double value;
    };
    struct Placement {
        std::vector<Label> labels;
        std::vector<Line> gridLines;  // at marks without a label, or else at all minor values
    };
    /** Scales begin at the left or at the bottom. Between two labels there is a gap at least. */
    Placement Render(NDrawer& drawer, const NRect& rectangle, NAxis axis, int gap, View view = {0, 1}) const;

private:
    struct Edge;
    /** Pixels that a label takes, counted from the start of the axis. */
    struct Span {
        int from;
        int to;
    };

    Span GetSpan(NDrawer& drawer, const Edge& edge, const Mark& mark) const;
    int GetLabelStep(NDrawer& drawer, NAxis axis, int gap, double distance) const;
    bool IsPinnedToStart(const Mark& mark) const;
    bool IsPinnedToEnd(const Mark& mark) const;
};
