#pragma once

#include "gui/controls/NSplitterGrid.h"
#include "gui/core/NPanel.h"

/**
 * Shares its room among controls in a grid. The user drags the separators between columns and rows.
 *
 *     auto& splitter = window.Add<NSplitter>("splitter");
 *     splitter.SetGridSize(2, 1);
 *     splitter.SetCell({0, 0}, &splitter.Add<NListBox>("folders"));
 *     splitter.SetCell({1, 0}, &splitter.Add<NListBox>("presets"));
 */
class NSplitter : public NPanel {
public:
    explicit NSplitter(NControl& parent, NString name = {}, bool isFramed = false);

    void SetGridSize(int columnCount, int rowCount);
    /** Shows one of the splitter's children in a column and row. Its ratios become theirs. */
    void SetCell(NPoint cell, NControl* control);

    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

protected:
    void PaintContent(NDrawer& drawer) override;
    bool PreviewEvent(const NSystemEvent& event) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    /** The separators behind a column and a row, each -1 for none. */
    using Separators = NPoint;
    static constexpr Separators none = {-1, -1};

    Separators FindSeparators(NPoint position) const;
    void SetHovered(Separators separators);
    void BeginDrag(NPoint position);
    void ContinueDrag(NPoint position);
    void EndDrag();

    NSplitterGrid& grid_;
    Separators hovered_ = none;
    Separators dragged_ = none;
    NPoint grip_;  // where the mouse holds them
};
