/*
 * Sorts and searches lists by one shared order, on which the binary searches rely.
 */
#include "core/NStringList.h"

void NStringList::Sort() { std::ranges::stable_sort(*this, NString::SortsBefore); }

int NStringList::FindSorted(const NString& text) const {
    const auto found = std::ranges::lower_bound(*this, text, NString::SortsBefore);
    // The place found may hold a greater text, which is no match.
    if (found == end() || NString::SortsBefore(text, *found)) return -1;
    return static_cast<int>(found - begin());
}

int NStringList::InsertSorted(const NString& text) {
    const auto place = std::ranges::lower_bound(*this, text, NString::SortsBefore);
    return InsertAt(static_cast<int>(place - begin()), text);
}
