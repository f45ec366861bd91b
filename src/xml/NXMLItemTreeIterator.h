#pragma once

#include <vector>

#include "xml/NXMLItem.h"

/**
 * Visits all items below a root, depth first, each before its own sub-items.
 *
 *     for (NXMLItemTreeIterator walk(root); NXMLItem* item = walk.Next();) ...
 */
class NXMLItemTreeIterator {
public:
    explicit NXMLItemTreeIterator(NXMLItem& root) : current_(&root) {}

    /** The next item, or null after the last. */
    NXMLItem* Next();

    /** Deletes the item that Next returned last. */
    void DeleteCurrent();

private:
    struct Level {
        std::list<NXMLItem>& items;
        std::list<NXMLItem>::iterator next;
    };

    NXMLItem* current_;
    std::vector<Level> levels_;
};
