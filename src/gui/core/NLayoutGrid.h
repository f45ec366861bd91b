#pragma once

#include "gui/core/NLayout.h"

/**
 * A table at the top of the area. Columns are as wide as their widest control, rows as high as their highest;
 * the room that is left goes to columns whose controls have a ratio, and so do rows with fillsHeight.
 */
class NLayoutGrid : public NLayout {
public:
    bool fillsHeight = false;
    int columnGroupCount = 0;  // every so many columns share their width where one of them is fixed

    explicit NLayoutGrid(int columnCount = 1, int rowCount = 0);

    /** Takes the next cell: to the right, then below. */
    void AddControl(NControl& control) override;
    /** Leaves cells empty. */
    void SkipCells(int count);
    /** Goes on in a new row. */
    void AddRow();
    /** Removes its row, too, when that is empty now. */
    void RemoveControl(NControl& control) override;
    void SetRowCount(int count);
    int GetColumnCount() const { return columnCount_; }
    void SetColumnCount(int count);

    void LoadFromXML(const NXMLItem& item) override;
    void LoadControlAttributes(NControl& control, const NXMLItem& item) override;

    void Measure(NLayoutNeeds& needs, Sizes sizes) override;
    NRect Arrange(NRect area) override;
    NStretch GetLayoutFlags() const override;

private:
    static constexpr int maximalCount = 1000;  // of rows and columns that a definition can ask for

    struct Row {
        std::vector<NControl*> cells;  // null where they are empty
        int height = 0;
        int ratio = 0;
        bool isPlastic = true;  // all its controls are, so its height follows from the columns
    };
    struct Column {
        int width = 0;
        int ratio = 0;
    };
    using Columns = std::vector<Column>;

    int GetRowCount() const { return static_cast<int>(rows_.size()); }
    /** Calls a function with each control, its row and its column, from left to right. */
    template <class Visitor> void ForEachCell(Visitor visit);
    int GetColumnSpan(const NControl& control, int column) const;

    void MeasureRows(Sizes sizes);
    void MeasurePlasticRows(const Columns& columns);
    void StretchRows(int height);
    Columns MeasureColumns(Sizes sizes);
    Columns ArrangeColumns(int width);
    Columns MeasureSingleColumns();
    void ShareWidth(Columns& columns, int width) const;
    void WidenSpannedColumns(Columns& columns, int first, int span, int width) const;
    void EqualizeGroups(Columns& columns) const;
    int PlaceControls(const NRect& area, const Columns& columns);
    NSize GetSpannedSize(const NControl& control, int row, int column, const Columns& columns) const;

    std::vector<Row> rows_;
    int columnCount_;
    int fillRow_ = 0;
    int fillColumn_ = 0;
};
