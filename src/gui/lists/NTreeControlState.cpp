#include "gui/content/NLoadAttribute.h"
#include "gui/lists/NTreeControl.h"

void NTreeControl::LoadFromXML(const NXMLItem& item) {
    NRowControl::LoadFromXML(item);
    NLoadAttribute(item, "showroot", showsRoot);
    const NXMLItem* const rootItem = item.FindSubItem("item");
    if (!rootItem) return;
    auto root = std::make_unique<NTreeItem>();
    NTreeItem* const selected = root->LoadTree(*rootItem);
    SetRoot(std::move(root));
    if (selected) SetSelectedItem(*selected);
}

// Items are known by their texts: open ones as elements within each other, the selected one and the first one
// in view by the texts that lead there.

bool NTreeControl::SaveState(NXMLItem& item) {
    item = NXMLItem(item.name);
    bool hasState = NRowControl::SaveState(item);
    if (!root_ || rows_.IsEmpty()) return hasState;
    if (!showsRoot) root_->SetOpen(true);
    SaveItemPath(GetSelectedItem(), item.AddSubItem("selected"));
    SaveItemPath(rows_[firstVisible_], item.AddSubItem("firstvisible"));
    SaveItemState(*root_, item);
    return true;
}

/** The texts of all items from the root down, but for its own. */
void NTreeControl::SaveItemPath(const NTreeItem* item, NXMLItem& state) {
    if (!item->GetParent()) return;
    SaveItemPath(item->GetParent(), state);
    const NString text = item->GetText();
    if (!text.IsEmpty()) state.AddSubItem("item").SetAttribute("id", text);
}

/** False when there is nothing to say about it. What is closed keeps no state inside, but for checks. */
bool NTreeControl::SaveItemState(const NTreeItem& item, NXMLItem& state) const {
    const bool isChecked = showsItemChecks && item.GetCheck() != NCheckBoxState::Off;
    if (isChecked) state.SetAttribute("check", 1);
    const bool isRoot = !item.GetParent();  // which shows what comes into it later
    const bool isOpen = item.IsOpen() && (isRoot || !item.children_.IsEmpty());
    if (isOpen) state.SetAttribute("open", 1);
    bool hasState = isChecked || isOpen;
    if (!item.IsOpen() && !showsItemChecks) return hasState;
    for (const auto& child : item.children_) {
        NXMLItem childState("item");
        const NString text = child->GetText();
        if (text.IsEmpty() || !SaveItemState(*child, childState)) continue;
        childState.SetAttribute("id", text);
        state.subItems.push_back(std::move(childState));
        hasState = true;
    }
    return hasState;
}

void NTreeControl::LoadState(const NXMLItem& item) {
    NRowControl::LoadState(item);
    if (!root_) return;
    rows_.Clear();  // closed items may forget what is inside
    ResetItemState(*root_);
    LoadItemState(*root_, item);
    SetSelectedItem(FindItemByPath(item, "selected"));
    SetFirstVisible(FindRow(&FindItemByPath(item, "firstvisible")));
    PostSelectionChange();
}

void NTreeControl::ResetItemState(NTreeItem& item) {
    item.SetCheck(NCheckBoxState::Off);
    if (!item.children_.IsEmpty()) item.SetOpen(false);
    for (const auto& child : item.children_) ResetItemState(*child);
}

void NTreeControl::LoadItemState(NTreeItem& item, const NXMLItem& state) {
    if (showsItemChecks) item.LoadCheck(state);
    if (state.GetAttribute("open", "0").ToInteger() != 0) item.SetOpen(true);
    for (const NXMLItem& childState : state.SubItems("item")) {
        NTreeItem* const child = item.FindChild(childState.GetAttribute("id"));
        if (child) LoadItemState(*child, childState);
    }
}

/** Follows the path as far as there are such items today. */
NTreeItem& NTreeControl::FindItemByPath(const NXMLItem& state, const NString& name) const {
    NTreeItem* item = root_.get();
    const NXMLItem* const path = state.FindSubItem(name);
    if (!path) return *item;
    for (const NXMLItem& step : path->SubItems("item")) {
        NTreeItem* const child = item->FindChild(step.GetAttribute("id"));
        if (!child) break;
        item = child;
    }
    return *item;
}
