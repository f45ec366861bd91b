#pragma once

#include <vector>

#include "gui/core/NLayout.h"

/**
 * The columns and rows of a splitter. They keep their proportions when the room changes, unless one of them
 * would get less than it needs. Separators have the number of the column or row in front of them.
 */
class NSplitterGrid : public NLayout {
public:
    explicit NSplitterGrid(const NControl& splitter) : splitter_(splitter) {}

    void SetSize(int columnCount, int rowCount);
    /** The ratios of the control become those of its column and row. Null empties the cell. */
    void SetCell(NPoint cell, NControl* control);
    /** Ignored: each control needs a cell. */
    void AddControl(NControl&) override {}
    void RemoveControl(NControl& control) override;

    /** How large columns, for the X axis, or rows are in relation to each other. */
    std::vector<double> GetSizes(NAxis axis) const;
    void SetSizes(NAxis axis, const std::vector<double>& sizes);

    int GetSeparatorCount(NAxis axis) const { return std::max(Count(axis) - 1, 0); }
    NRect GetSeparator(NAxis axis, int index) const;
    /** The one whose side it lies on, or -1. */
    int FindSeparator(NAxis axis, NPoint position) const;
    /** Makes it begin there, or as near as its neighbours allow. */
    void MoveSeparator(NAxis axis, int index, int start);

    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;

private:
    /** A column or a row. */
    struct Track {
        double size = 100;  // pixels, once it was arranged
        int minimal = 1;
    };
    struct Cell {
        NPoint place;  // column and row
        NControl* control;
    };

    std::vector<Track>& Tracks(NAxis axis) { return axis == NAxis::X ? columns_ : rows_; }
    const std::vector<Track>& Tracks(NAxis axis) const { return axis == NAxis::X ? columns_ : rows_; }
    int Count(NAxis axis) const { return static_cast<int>(Tracks(axis).size()); }
    int GetThickness(NAxis axis) const;
    int GetTrackStart(NAxis axis, int index) const;
    void MeasureTracks(NAxis axis, Sizes sizes);
    void ShareRoom(NAxis axis);

    const NControl& splitter_;
    std::vector<Track> columns_;
    std::vector<Track> rows_;
    std::vector<Cell> cells_;  // that have a control
    NRect area_;
};
