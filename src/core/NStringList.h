#pragma once

#include "core/NList.h"
#include "core/NString.h"

class NStringList : public NList<NString> {
public:
    using NList::NList;

    /** Sorts by name, whatever the capitals and accents. */
    void Sort();

    /** The index of a text in a sorted list, whatever its capitals and accents, or -1. */
    int FindSorted(const NString& text) const;

    /** Inserts a text into a sorted list, before equal ones, and returns its index. */
    int InsertSorted(const NString& text);
};
