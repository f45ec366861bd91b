#pragma once

#include "gui/lists/NMenu.h"

struct NOnMenuParams {
    NEventProcessor* sender = nullptr;
    NObject* source = nullptr;
    NMenu* menu = nullptr;  // null for a title without one
    NMenuItem* item = nullptr;
};

/**
 * Titles side by side that open menus. While one is open, the mouse and the arrow keys go from title to
 * title.
 *
 *     bar.AddMenu("File").AddItem("Save", NStdIcon::Save, saveFile);
 */
class NMenuBar : public NControl {
public:
    explicit NMenuBar(NControl& parent, NString name = {});

    NMenu& AddMenu(NContentDataRef title);
    /** A title without a menu is chosen like an entry of one. */
    NMenuItem& AddItem(NContentDataRef title);

    NSize GetContentSize() override;
    void LoadFromXML(const NXMLItem& item) override;

    /** An entry or a title was chosen. */
    NEvent<NOnMenuParams> OnMenu;

protected:
    void UpdateVisibleRectangle() override;
    void PaintContent(NDrawer& drawer) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    NStdCursor GetCursor(NPoint position) const override;

private:
    void PlaceTitles();
    void PaintTitle(NDrawer& drawer, int index);
    /** At any height, or -1. */
    int GetTitleAt(NPoint position) const;

    void Press(int index);
    bool ProcessKey(int key);
    void SetCurrentTitle(int index);
    void ShowMenu();
    void OnMenuClosed(const NOnNotifyParams& params);
    void OnMenuStep(const NOnItemParams<int>& step) { SetCurrentTitle(GetNeighbour(step.item)); }
    int GetNeighbour(int direction) const { return std::clamp(current_ + direction, 0, titles_.Count() - 1); }

    NList<std::unique_ptr<NMenuItem>> titles_;
    std::vector<NRect> places_;
    int current_ = -1;         // under the mouse, or where the keys have come to
    bool opensMenus_ = false;  // of whatever title is the current one
    NMenu* openMenu_ = nullptr;
};
