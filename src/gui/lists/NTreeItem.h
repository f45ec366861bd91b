#pragma once

#include <concepts>

#include "core/NList.h"
#include "gui/lists/NRowItem.h"

/** An item of a tree, with all below it. */
class NTreeItem : public NRowItem {
public:
    using Children = NList<std::unique_ptr<NTreeItem>>;
    using NRowItem::NRowItem;
    /** Reads it and all below it. Returns the item that is to be selected, or null. */
    NTreeItem* LoadTree(const NXMLItem& item);

    /** A tree that shows the item already needs its Actualise then. */
    template <std::derived_from<NTreeItem> Item> Item& Add(std::unique_ptr<Item> child) {
        Item& added = *child;
        added.parent_ = this;
        children_.Add(std::move(child));
        return added;
    }

    NTreeItem* GetParent() const { return parent_; }
    /** 0 for the root. */
    int GetDepth() const { return parent_ ? parent_->GetDepth() + 1 : 0; }
    /** Whether it is the other item or below it. */
    bool IsInside(const NTreeItem& branch) const;
    bool IsLastChild() const;

    virtual const Children& GetChildren() { return children_; }
    virtual bool HasChildren() { return !children_.IsEmpty(); }
    /** The one with the text, if need be with other capitals and accents, or null. */
    NTreeItem* FindChild(const NString& text);

    bool IsOpen() const { return isOpen_; }

protected:
    friend class NTreeControl;  // shows what it changes
    virtual void SetOpen(bool isOpen) { isOpen_ = isOpen; }
    void Delete(NTreeItem& child);

    Children children_;

private:
    NTreeItem* parent_ = nullptr;
    bool isOpen_ = true;
};
