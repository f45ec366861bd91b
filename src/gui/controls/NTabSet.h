#pragma once

#include "gui/core/NControl.h"
#include "values/NValueStorage.h"

class NMenu;
class NRepeaterButton;

/**
 * Tabs, of which one is selected. Each may have a page: a control that is visible only while the tab is
 * selected.
 *
 *     auto& tabs = window.Add<NTabSet>("tabs");
 *     tabs.AddItem("General", &general);
 *     tabs.AddItem("Channels", &channels);
 *
 * OnNotify tells that the user has selected another one. Where there is no room for all, they can be
 * scrolled.
 */
class NTabSet : public NControl {
public:
    explicit NTabSet(NControl& parent, NString name = {}, bool fitsAll = false);
    ~NTabSet() override;

    struct Item {
        NContentDataRef content;
        NControl* page = nullptr;
        int width = 0;              // of the content, in design units; 0 is what it needs
        bool* isChecked = nullptr;  // shown as an icon that the user can switch
    };
    void AddItem(Item item);
    void AddItem(NContentDataRef content, NControl* page = nullptr) { AddItem({std::move(content), page}); }
    /** Gives all tabs the same part of the width, so that there is nothing to scroll. */
    void SetFitAllButtons(bool fitsAll);

    /** Keeps the selected index in a variable that outlives the tabs. */
    void BindSelected(NValueStorage<int> index);
    /** Selects the nearest one that exists. */
    void SetSelected(int index);
    int GetSelected() const;

    /** The one that lies there, or -1. */
    int GetTabAt(NPoint position) const;
    int GetContentWidth(const Item& item) const;
    NRect GetTabRectangle(int index) const;

    void Actualise() override;
    NSize GetContentSize() override;
    NStretch GetLayoutFlags() const override { return {!fitsAll_, !fitsAll_}; }
    NControlDescription GetDescription() const override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;

    /** The user has switched the icon of a tab. */
    NEvent<NOnItemParams<int>> OnItemCheck;

protected:
    void UpdateVisibleRectangle() override;
    void PaintContent(NDrawer& drawer) override;
    bool PreviewEvent(const NSystemEvent& event) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    NRepeaterButton& AddArrow(NString name, NStdIcon icon);
    int Count() const { return items_.Count(); }
    void Press(NPoint position);
    void Select(int index);
    void SetHovered(int index);
    void ShowMenu();
    void TakeMenuChoice();

    void ScrollBack();
    void ScrollOn();
    void EnsureTabVisible(int index);
    void UpdateArrows();

    /** What the style draws around the contents of tabs. */
    struct Frame {
        int left;
        int right;
        int overlap;  // how far neighbours lie over each other

        int GetStep() const { return left + right - overlap; }
    };
    Frame GetFrame() const;
    NRect GetCheckRectangle(int index) const;
    void PaintTab(NDrawer& drawer, int index);

    NList<Item> items_;
    NValueStorage<int> selected_;
    int hovered_ = -1;
    int scrolled_ = 0;  // pixels that are out of view on the left
    bool fitsAll_;
    NRepeaterButton& backArrow_;
    NRepeaterButton& onArrow_;
    std::unique_ptr<NMenu> menu_;
};
