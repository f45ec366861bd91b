#pragma once

#include <vector>

#include "gui/draw/NStdMetric.h"
#include "gui/lists/NRowItem.h"
#include "gui/lists/NScrollBar.h"

/**
 * Shows rows and scrolls them: what lists and trees have in common. They say which rows there are, and what
 * the user does with them. An index counts all rows that scrolling can bring into view.
 */
class NRowControl : public NControl {
public:
    bool showsItemChecks = false;
    int minimalVisibleRows = 2;  // that it asks its layout for

    virtual int GetItemCount() const = 0;
    virtual NRowItem& GetRow(int index) const = 0;
    bool IsValidIndex(int index) const { return index >= 0 && index < GetItemCount(); }

    /** In design units. 0 makes each row as high as its content; at first, the style decides. */
    void SetItemHeight(int height);
    bool HasMeasuredRows() const { return itemHeight_ == 0; }

    /** The row that the keyboard moves from. There is one whenever there are rows. */
    int GetFocusedIndex() const { return focused_; }
    /** Focuses a row and, unless it is clicked, brings it into view. False when nothing changes. */
    virtual bool SetFocusedItem(int index);

    int GetFirstVisible() const { return firstVisible_; }
    /** Scrolls the row to the top, or as near as it can come. */
    void SetFirstVisible(int index);
    /** Scrolls no further than it has to. */
    void EnsureVisible(int index);

    /** Empty for a row that is out of view. */
    NRect GetItemRect(int index) const;
    NRect GetCheckRect(int index) const;
    /** The row that lies there, or -1. */
    int GetRowAt(NPoint position) const;
    void InvalidateItem(int index);

    /** The contents of rows may have changed. */
    void Actualise() override;
    NSize GetContentSize() override { return {0, minimalVisibleRows * GetRowHeight()}; }
    NStretch GetLayoutFlags() const override { return {true, true}; }
    void LoadFromXML(const NXMLItem& item) override;

    // What the user has done. A restored selection counts as well.
    NEvent<NOnNotifyParams> OnSelectionChange;
    NEvent<NOnItemParams<NRowItem*>> OnItemCheck;
    NEvent<NOnNotifyParams> OnFirstVisibleChange;

protected:
    /** The numbers that the style has for the rows. */
    struct Metrics {
        NStdMetric rowHeight;
        NStdMetric checkSize;
        int checkMargin;  // in front of the check box, in design units
    };
    NRowControl(NControl& parent, NString name, NControlType type, const Metrics& metrics);

    /** Brings focus and view in line with the rows. */
    virtual void UpdateRows();
    virtual int GetRowHeight() const;
    virtual NRect GetRowArea() const { return GetClientRectangle(); }
    /** The empty space in front of a row. */
    virtual int GetIndent(const NRowItem&) const { return 0; }
    void UpdateVisibleRectangle() override;

    void PaintContent(NDrawer& drawer) override;
    virtual bool IsItemSelected(int index) const { return index == focused_; }
    virtual void PaintBranches(NDrawer&, int /*index*/, const NRect& /*row*/) {}
    NRect GetContentRectangle(const NRowItem& item, const NRect& row) const;
    virtual void PaintItemContent(NDrawer& drawer, const NRowItem& item, const NRect& rectangle);

    void PostSelectionChange() { OnSelectionChange.Post({.source = this}); }
    bool ShowsCheck(const NRowItem& item) const { return showsItemChecks && item.hasCheckBox; }
    bool IsOnCheck(int index, NPoint position) const;
    /** What a click makes of the check. */
    NCheckBoxState GetToggledCheck(int index) const;
    /** Unless the row is disabled. */
    void CheckItem(int index, NCheckBoxState check);
    void RollWheel(const NSystemEvent& event);
    /** The row that a key leads to, which may lie beyond the ends. */
    virtual std::optional<int> GetTargetOfKey(int key) const;
    /** How far Page Up and Page Down go. */
    virtual int GetPageStep() const { return GetVisibleCount(); }
    NStdCursor GetCursor(NPoint position) const override;

    int GetVisibleCount() const { return static_cast<int>(places_.size()); }
    /** From a row to the one below. Rows of one height run across the columns, measured ones down them. */
    int GetRowStep() const { return HasMeasuredRows() ? 1 : columnCount_; }
    /** The row there, or the last one before it, among those in view. */
    int FindRowBefore(NPoint position) const;

    const Metrics metrics_;
    NScrollBar& scrollBar_;
    int focused_ = 0;
    int firstVisible_ = 0;
    int columnCount_ = 1;
    int columnWidth_ = 1;
    int minimalColumnWidth_ = 0;  // in design units, for as many columns as there is room for

private:
    void OnScroll() { SetFirstVisible(scrollBar_.GetPosition()); }
    void UpdateView();

    int GetHeight(int index);
    int MeasureHeight(const NRowItem& item);
    std::vector<NRect> PlaceRows(int first);
    NRect PlaceBelow(const std::vector<NRect>& places, int height) const;
    int FindFirstThatShows(int index);

    void PaintRow(NDrawer& drawer, int index, const NRect& row);
    NRect GetCheckRectangle(const NRowItem& item, const NRect& row) const;

    std::optional<int> itemHeight_;
    std::vector<int> heights_;   // of measured rows; 0 is not measured yet
    std::vector<NRect> places_;  // of the rows in view
};
