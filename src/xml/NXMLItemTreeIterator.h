#pragma once

#include <vector>

#include "xml/NXMLItem.h"

/**
 * Walks over everything below an item: each sub-item, and then what is below that one.
 *
 *     for (NXMLItemTreeIterator walk(root); NXMLItem* item = walk.Next();) ...
 */
class NXMLItemTreeIterator {
public:
    explicit NXMLItemTreeIterator(NXMLItem& root) : current_(&root) {}

    /** The next item, or null after the last. */
    NXMLItem* Next();

    /** Deletes the item that Next gave last. */
    void DeleteCurrent();

private:
    struct Level {
        std::list<NXMLItem>& items;
        std::list<NXMLItem>::iterator next;
    };

    NXMLItem* current_;
    std::vector<Level> levels_;
};
