#include "gui/lists/NMenu.h"

#include "gui/content/NIconCaption.h"
#include "gui/content/NLoadAttribute.h"
#include "gui/content/NSTML.h"
#include "gui/lists/NMenuList.h"

NMenu::NMenu(NControl* owner, NString name)
    : NWindowMenu(owner, std::move(name)), list_(Add<NMenuList>("entries")) {
    closesOnEscape = closesOnDeactivation = false;  // by itself: they close all that have opened it
    SetControlType(NControlType::Empty);            // the list paints all
    SetClientControl(&list_);
    list_.OnSelectionChange.Connect<&NMenu::UpdateSubmenu>(this);
    list_.OnClick.Connect<&NMenu::OnEntryClicked>(this);
}

NMenu::~NMenu() {
    CloseSubmenu();
    HideWindow();
    if (parentMenu_) parentMenu_->openSubmenu_ = nullptr;
}

NMenuItem& NMenu::AddItem(std::unique_ptr<NMenuItem> item) {
    NMenuItem& added = *item;
    list_.AddItem(std::move(item));
    return added;
}

NMenuItem& NMenu::AddItem(NContentData caption, std::int64_t value) {
    caption.borders = NSize{0, 0};
    return AddItem(std::make_unique<NMenuItem>(std::move(caption), value));
}

NMenuItem& NMenu::AddItem(const NString& text, NSTMLImage::Source icon, std::int64_t value) {
    return AddItem(NMakeIconCaption(text, icon), value);
}

NMenuItem& NMenu::AddItem(const NString& title, const NString& explanation, NSTMLImage::Source icon,
                          std::int64_t value) {
    return AddItem(NMakeIconCaption(title, explanation, icon), value);
}

void NMenu::AddSeparator() {
    const auto line = NSTML::Read(
        "<tr padding=0 cellspaces=0 height=100%><td valign=center padding=0>"
        "<hline color=text alpha=80></td></tr>");
    AddItem({.customItem = line}, 0).isEnabled = false;
}

void NMenu::SetColumnCount(int count) { list_.leastColumnCount = std::max(count, 1); }

void NMenu::DeleteAllItems() {
    CloseSubmenu();
    chosenItem_ = nullptr;
    list_.DeleteAllItems();
}

NListBox& NMenu::GetList() const { return list_; }

NMenuItem& NMenu::GetItem(int index) const { return list_.GetItem<NMenuItem>(index); }

void NMenu::LoadFromXML(const NXMLItem& item) {
    NLoadAttribute(item, "itemchecks", list_.showsItemChecks);
    if (int height = 0; NLoadAttribute(item, "itemheight", height)) list_.SetItemHeight(height);
    if (int count = 0; NLoadAttribute(item, "columncount", count)) SetColumnCount(count);
    for (const NXMLItem& child : item.SubItems("item")) {
        NSTMLImage::Source icon;
        if (const NString* name = child.FindAttribute("icon")) icon = NEnumFromString<NStdIcon>(*name);
        NMenuItem& added = AddItem(child.GetAttribute("text"), icon, child.GetAttribute("id").ToInteger());
        if (child.FindSubItem("item")) added.AddSubmenu().LoadFromXML(child);
    }
    if (int index = 0; NLoadAttribute(item, "selected", index)) list_.SetFocusedItem(index);
}

void NMenu::Show(std::optional<NControl*> owner) {
    Forget();
    NWindowMenu::Show(owner);
}

NModalValue NMenu::ShowModal(std::optional<NControl*> owner) {
    Forget();
    return NWindowMenu::ShowModal(owner);
}

void NMenu::ShowAt(NPoint position, NControl& owner) {
    Forget();
    SetOwnerWindow(&owner);
    PlaceAt(position);
    ShowWindow();
    ActivateWindow();
}

/** What was when it was open last. */
void NMenu::Forget() {
    CloseSubmenu();
    chosenItem_ = nullptr;
}

/** Listeners may delete the menu: nothing of it may run meanwhile. */
void NMenu::OnHidden() { OnClose.Post({.source = this}); }

bool NMenu::ProcessEvent(const NSystemEvent& event) {
    const bool isUsed = NWindowMenu::ProcessEvent(event);
    const bool losesFocus = event.type == NSystemEvent::Focus && !event.isGained;
    if (losesFocus && IsWindowVisible() && !IsInChain(event.newWindow)) GetRoot().Close(NModalValue::Cancel);
    return isUsed;
}

bool NMenu::PreviewEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::KeyDown && ProcessKey(event)) return true;
    return NWindowMenu::PreviewEvent(event);
}

bool NMenu::ProcessKey(const NSystemEvent& event) {
    switch (event.key) {
        case NKey::Enter:
        case NKey::Space:
            if (!event.isRepeated) ChooseCurrent();  // a held key may be the one that has opened the menu
            return true;
        case NKey::Escape:
            GetRoot().Close(NModalValue::Cancel);
            return true;
        case NKey::Left:
            return GoLeft();
        case NKey::Right:
            return GoRight();
        default:
            return false;
    }
}

/** Leaves a submenu. False where the list has a column on that side, and the key is for that. */
bool NMenu::GoLeft() {
    if (list_.HasColumnBeside(-1)) return false;
    if (parentMenu_) {
        parentMenu_->CloseSubmenu();
    } else {
        StepOut(-1);
    }
    return true;
}

/** Enters the submenu of the current entry. False where the key is for the list. */
bool NMenu::GoRight() {
    UpdateSubmenu();
    if (openSubmenu_) {
        openSubmenu_->ActivateWindow();
        return true;
    }
    if (list_.HasColumnBeside(1)) return false;
    StepOut(1);
    return true;
}

void NMenu::OnEntryClicked(const NOnClickParams& params) {
    const int index = list_.GetRowAt(params.position - list_.GetWindowOrigin());
    if (index >= 0 && index == list_.GetFocusedIndex()) ChooseCurrent();
}

void NMenu::ChooseCurrent() {
    if (list_.GetItemCount() == 0) return;
    NMenuItem& item = GetItem(list_.GetFocusedIndex());
    if (!item.isEnabled || GetRoot().chosenItem_) return;
    if (item.GetSubmenu()) return UpdateSubmenu();
    GetRoot().chosenItem_ = &item;
    item.OnChoose.Post({.source = &item});
    GetRoot().Close(NModalValue::Ok);
}

void NMenu::Close(NModalValue result) {
    CloseSubmenu();
    CloseWindow(result);
}

/** Opens that of the focused entry, and closes any other. */
void NMenu::UpdateSubmenu() {
    const bool hasItem = IsWindowVisible() && list_.GetItemCount() > 0;
    NMenuItem* const item = hasItem ? &GetItem(list_.GetFocusedIndex()) : nullptr;
    NMenu* const submenu = item && item->isEnabled ? item->GetSubmenu() : nullptr;
    if (submenu == openSubmenu_) return;
    CloseSubmenu();
    if (!submenu) return;
    openSubmenu_ = submenu;
    submenu->parentMenu_ = this;
    submenu->SetOwnerWindow(this);
    submenu->Forget();
    const NRect row = list_.GetItemRect(list_.GetFocusedIndex());
    submenu->PlaceBeside({GetPosition().x, GetPosition().y + row.top, GetPosition().x + GetSize().width - 1,
                          GetPosition().y + row.bottom});
    submenu->ShowWindow();
    ActivateWindow();
}

void NMenu::CloseSubmenu() {
    NMenu* const submenu = std::exchange(openSubmenu_, nullptr);
    if (!submenu) return;
    submenu->CloseSubmenu();
    submenu->parentMenu_ = nullptr;
    submenu->HideWindow();
}

NMenu& NMenu::GetRoot() {
    NMenu* root = this;
    while (root->parentMenu_) root = root->parentMenu_;
    return *root;
}

bool NMenu::IsInChain(const NControl* window) {
    const NMenu* menu = &GetRoot();
    while (menu && menu != window) menu = menu->openSubmenu_;
    return menu != nullptr;
}
