/*
 * Walks the tree with a stack of positions instead of recursion. Each position already stands
 * behind the item returned last, so DeleteCurrent can erase that item without losing the place. It
 * also clears current_, so that Next goes on with the following sibling and a second deletion
 * throws.
 */
#include "xml/NXMLItemTreeIterator.h"

#include "core/NException.h"

NXMLItem* NXMLItemTreeIterator::Next() {
    if (current_) levels_.push_back({current_->subItems, current_->subItems.begin()});
    while (!levels_.empty() && levels_.back().next == levels_.back().items.end()) levels_.pop_back();
    return current_ = levels_.empty() ? nullptr : &*levels_.back().next++;
}

void NXMLItemTreeIterator::DeleteCurrent() {
    if (levels_.empty() || !current_) throw NException("XML item iterator has not been initialized.");
    levels_.back().items.erase(std::prev(levels_.back().next));
    current_ = nullptr;
}
