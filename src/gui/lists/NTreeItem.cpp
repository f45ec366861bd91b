#include "gui/lists/NTreeItem.h"

#include "gui/content/NLoadAttribute.h"

bool NTreeItem::IsInside(const NTreeItem& branch) const {
    return this == &branch || (parent_ && parent_->IsInside(branch));
}

bool NTreeItem::IsLastChild() const {
    return !parent_ || parent_->children_[parent_->children_.Count() - 1].get() == this;
}

NTreeItem* NTreeItem::FindChild(const NString& text) {
    const Children& children = GetChildren();
    const int index = NFindRow(children, text);
    return index < 0 ? nullptr : children[index].get();
}

void NTreeItem::Delete(NTreeItem& child) {
    const auto found = std::ranges::find(children_, &child, [](const auto& other) { return other.get(); });
    children_.RemoveAt(static_cast<int>(found - children_.begin()));
}

NTreeItem* NTreeItem::LoadTree(const NXMLItem& item) {
    LoadFromXML(item);
    NLoadAttribute(item, "open", isOpen_);
    NTreeItem* selected = isSelected ? this : nullptr;
    for (const NXMLItem& childItem : item.SubItems("item")) {
        NTreeItem* const inside = Add(std::make_unique<NTreeItem>()).LoadTree(childItem);
        if (inside) selected = inside;
    }
    return selected;
}
