#pragma once

#include "gui/content/NSTMLImage.h"
#include "gui/lists/NMenuItem.h"
#include "gui/lists/NWindowMenu.h"

class NListBox;
class NMenuList;

/**
 * Lets the user choose one of its entries.
 *
 *     NMenu menu(this);
 *     menu.AddItem("Copy", NStdIcon::ClipboardCopy, 1);
 *     menu.AddItem("Reset").OnChoose.Connect<&Knob::Reset>(this);
 *     menu.AddSeparator();
 *     menu.AddItem("Colours").AddSubmenu().AddItem("Blue", {}, 2);
 *     if (menu.ShowModal() == NModalValue::Ok) Apply(menu.GetResult());
 *
 * With Show it does not wait. OnClose is posted then when it has closed, and may show or delete any menu.
 */
class NMenu : public NWindowMenu {
public:
    explicit NMenu(NControl* owner = nullptr, NString name = {});
    ~NMenu() override;

    NMenuItem& AddItem(std::unique_ptr<NMenuItem> item);
    /** Texts are rich text, and a bitmap for the icon has to outlive the menu. */
    NMenuItem& AddItem(const NString& text, NSTMLImage::Source icon = {}, std::int64_t value = 0);
    /** Adds an entry with a line that explains its title. */
    NMenuItem& AddItem(const NString& title, const NString& explanation, NSTMLImage::Source icon = {},
                       std::int64_t value = 0);
    void AddSeparator();
    /** Has so many columns at least, which are filled row by row. */
    void SetColumnCount(int count);
    void DeleteAllItems();
    NMenuItem& GetItem(int index) const;
    NListBox& GetList() const;

    /** What was chosen since it was shown last, here or in a menu that it has opened, or null. */
    NMenuItem* GetChosenItem() const { return chosenItem_; }
    /** The value of the chosen entry, or -1. */
    std::int64_t GetResult() const { return chosenItem_ ? chosenItem_->value : -1; }

    void Show(std::optional<NControl*> owner = {}) override;
    NModalValue ShowModal(std::optional<NControl*> owner = {}) override;
    /** Leaves the owner's window usable, as menu bars need it. */
    void ShowAt(NPoint position, NControl& owner);
    void LoadFromXML(const NXMLItem& item) override;

    /** Tells whether the menu is still there. */
    std::weak_ptr<NMenu> GetWatcher() const { return self_; }

    /** Left or Right leads out of it: -1 or 1. */
    NEvent<NOnItemParams<int>> OnStep;

protected:
    bool PreviewEvent(const NSystemEvent& event) override;
    bool ProcessEvent(const NSystemEvent& event) override;
    void OnHidden() override;

private:
    NMenuItem& AddItem(NContentData caption, std::int64_t value);
    void OnEntryClicked(const NOnClickParams& params);
    bool ProcessKey(const NSystemEvent& event);
    bool GoLeft();
    bool GoRight();
    void StepOut(int direction) { OnStep.Post({.source = this, .item = direction}); }
    void ChooseCurrent();
    void Close(NModalValue result);
    void Forget();

    void UpdateSubmenu();
    void CloseSubmenu();
    NMenu& GetRoot();
    bool IsInChain(const NControl* window);

    NMenuList& list_;
    NMenuItem* chosenItem_ = nullptr;
    NMenu* parentMenu_ = nullptr;  // that has opened it
    NMenu* openSubmenu_ = nullptr;
    const std::shared_ptr<NMenu> self_{this, [](NMenu*) {}};  // owns nothing
};
