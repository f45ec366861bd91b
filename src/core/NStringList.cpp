#include "core/NStringList.h"

static bool IsBefore(const NString& a, const NString& b) { return NString::CompareNoCase(a, b) < 0; }

void NStringList::Sort() { std::stable_sort(begin(), end(), IsBefore); }

int NStringList::FindSorted(const NString& text) const {
    const auto found = std::lower_bound(begin(), end(), text, IsBefore);
    if (found == end() || IsBefore(text, *found)) return -1;
    return static_cast<int>(found - begin());
}

int NStringList::InsertSorted(const NString& text) {
    return InsertAt(static_cast<int>(std::lower_bound(begin(), end(), text, IsBefore) - begin()), text);
}
