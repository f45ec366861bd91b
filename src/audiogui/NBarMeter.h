#pragma once

#include "gui/core/NControl.h"

class NButton;

/** A bar of lit rows, or of columns where it is wider than high. */
class NBarMeter : public NControl {
public:
    explicit NBarMeter(NControl& parent, NString name = {});

    /** The colour of all values from the end of the last zone to that of this one. */
    struct Zone {
        double end;
        NStdColor color;
        std::optional<NColor> ownColor = {};  // instead of the style's
    };
    std::vector<Zone> zones = {{1, NStdColor::Shape}};

    // The values at both ends of the bar.
    double minimum = 0;
    double maximum = 1;

    /** From one row to the next, in design units: 2 makes plain rows, 4 edged ones, others fade. */
    int pitch = 2;

    /** A box of that size at the right or below. A click on it is told by OnNotify. */
    NButton& AddTextBox(bool isAtRight, NStdFont font, int size);

    /** Without a length it is a single row, and none where it ends at the minimum. */
    struct Range {
        double from = 0;
        double to = 0;
    };
    void Show(Range level, Range peak);

    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {true, true}; }

protected:
    void PaintContent(NDrawer& drawer) override;

private:
    struct Rows {
        int first;
        int last;
        bool operator==(const Rows&) const = default;
    };
    NAxis GetAxis() const;
    int GetGap() const;
    int GetRowWidth() const { return (pitch - 1) * GetGap(); }
    Rows GetRows(Range range) const;
    void PaintRange(NDrawer& drawer, Range range) const;
    void PaintRows(NDrawer& drawer, Range range, NColor color) const;
    void PaintRow(NDrawer& drawer, const NRect& row, NColor color) const;

    Range level_;
    Range peak_;
};
