#pragma once

#include "gui/core/NControl.h"

/** A bar of lit rows, or of columns where it is wider than high. */
class NBarMeter : public NControl {
public:
    explicit NBarMeter(NControl& parent, NString name = {});

    /** The colour of all values from the end of the last zone to that of this one. */
    struct Zone {
        double end;
        NStdColor color;
    };
    std::vector<Zone> zones = {{1, NStdColor::Shape}};

    /** From 0 at the start of the bar to 1 at its end. Without a length it is a single row. */
    struct Range {
        double from = 0;
        double to = 0;  // there is none to be seen at 0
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
    int GetRowWidth() const;
    Rows GetRows(Range range) const;
    void PaintRange(NDrawer& drawer, Range range) const;
    void PaintRows(NDrawer& drawer, Range range, NColor color) const;

    Range level_;
    Range peak_;
};
