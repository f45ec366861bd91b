#pragma once

#include "core/NList.h"
#include "core/NString.h"

class NStringList : public NList<NString> {
public:
    using NList::NList;

    /** Sorts as NString::CompareNoCase does. */
    void Sort();

    /** Where a sorted list holds a text, whatever its capitals and accents, or -1. */
    int FindSorted(const NString& text) const;

    /** Keeps a sorted list sorted. Returns where the text stands: before its equals. */
    int InsertSorted(const NString& text);
};
