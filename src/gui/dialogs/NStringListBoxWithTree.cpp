#include "gui/dialogs/NStringListBoxWithTree.h"

#include "gui/controls/NOkCancelButtons.h"

NStringListBoxWithTree::NStringListBoxWithTree(NControl& parent, NString name, const NString& rootText)
    : NControl(parent, std::move(name)),
      splitter_(Add<NSplitter>("splitter")),
      tree_(splitter_.Add<NTreeControl>("tree")),
      list_(splitter_.Add<NListBox>("list")) {
    SetControlType(NControlType::NoBackground);
    isTabStop = false;
    tree_.minimalClientSize = list_.minimalClientSize = {200, 200};
    splitter_.SetGridSize(1, 1);
    splitter_.SetCell({0, 0}, &list_);
    SetClientControl(&splitter_);
    tree_.SetRoot(std::make_unique<NTreeItem>(rootText));
    tree_.SetVisible(false);
    tree_.OnSelectionChange.Connect<&NStringListBoxWithTree::ShowGroup>(this);
}

void NStringListBoxWithTree::ShowTree() {
    if (tree_.IsVisible()) return;
    tree_.SetVisible(true);
    splitter_.SetGridSize(2, 1);
    splitter_.SetCell({0, 0}, &tree_);
    splitter_.SetCell({1, 0}, &list_);
}

void NStringListBoxWithTree::AddString(NStringList path, std::int64_t value) {
    if (path.IsEmpty()) return;
    const NString text = path.Take(path.Count() - 1);
    NTreeItem* group = tree_.GetRoot();
    for (const NString& name : path) {
        NTreeItem* child = group->FindChild(name);
        if (!child) {
            child = &group->Add(std::make_unique<NTreeItem>(name));
            tree_.Actualise();
            ShowTree();
        }
        group = child;
    }
    const Entry& entry = entries_.emplace_back(Entry{group, text, value});
    if (group == tree_.GetSelectedItem()) list_.AddItem(MakeRow(entry));
}

std::unique_ptr<NRowItem> NStringListBoxWithTree::MakeRow(const Entry& entry) {
    auto row = std::make_unique<NRowItem>(entry.text);
    row->value = entry.value;
    return row;
}

void NStringListBoxWithTree::ShowGroup() {
    NList<std::unique_ptr<NRowItem>> rows;
    for (const Entry& entry : entries_)
        if (entry.group == tree_.GetSelectedItem()) rows.Add(MakeRow(entry));
    list_.SetItems(std::move(rows));
}

void NStringListBoxWithTree::SetSelectedValue(std::int64_t value) {
    const auto found = std::ranges::find(entries_, value, &Entry::value);
    if (found == entries_.end()) throw NException("Unknown item to set.");
    tree_.SetSelectedItem(*found->group);
    ShowGroup();
    list_.TakeFocus();
    for (int index = 0; index < list_.GetItemCount(); ++index)
        if (list_.GetRow(index).value == value) list_.SetFocusedItem(index);
}

std::optional<std::int64_t> NStringListBoxWithTree::GetSelectedValue() const {
    const int index = list_.GetFocusedIndex();
    return list_.IsValidIndex(index) ? std::optional(list_.GetRow(index).value) : std::nullopt;
}

NStringListBoxWithTreeWindow::NStringListBoxWithTreeWindow(NControl* owner, NString name, NString title,
                                                           const NString& rootText)
    : NWindow(owner, std::move(name), std::move(title)),
      selector(Add<NStringListBoxWithTree>("selector", rootText)) {
    savesChildrenState = false;
    SetShowHelp(NStdCaptionButton::All & ~NStdCaptionButton::Help);
    SetClientControl(&selector);
    const NOkCancelButtons buttons(*this);
    selector.GetList().OnDoubleClick.Connect<&NStringListBoxWithTreeWindow::OnListDoubleClick>(this);
}

std::optional<std::int64_t> NStringListBoxWithTreeWindow::Choose() {
    return ShowModal() == NModalValue::Ok ? selector.GetSelectedValue() : std::nullopt;
}

void NStringListBoxWithTreeWindow::OnListDoubleClick() {
    if (selector.GetSelectedValue()) CloseWindow(NModalValue::Ok);
}
