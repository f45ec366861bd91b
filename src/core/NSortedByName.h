#pragma once

#include <algorithm>
#include <functional>
#include <vector>

#include "core/NString.h"

/** Values with names, in the order of the names. Capitals and accents make no difference between names. */
template <class T> class NSortedByName {
public:
    struct Entry {
        NString name;
        T value;

        friend bool operator==(const Entry&, const Entry&) = default;
    };

    NSortedByName() = default;

    /** Takes entries in any order. Of two with the same name the later one is found. */
    explicit NSortedByName(std::vector<Entry> entries) : entries_(std::move(entries)) {
        if (std::ranges::adjacent_find(entries_, std::not_fn(IsBefore), &Entry::name) == entries_.end())
            return;
        std::ranges::reverse(entries_);
        std::ranges::stable_sort(entries_, IsBefore, &Entry::name);
    }

    /** The value of a name, or null. */
    const T* Find(const NString& name) const {
        const std::size_t place = PlaceOf(name);
        return IsAt(place, name) ? &entries_[place].value : nullptr;
    }

    void Set(const NString& name, T value) {
        const std::size_t place = PlaceOf(name);
        if (IsAt(place, name))
            entries_[place].value = std::move(value);
        else
            entries_.insert(entries_.begin() + place, {name, std::move(value)});
    }

    void Remove(const NString& name) {
        const std::size_t place = PlaceOf(name);
        if (IsAt(place, name)) entries_.erase(entries_.begin() + place);
    }

    void Clear() { entries_.clear(); }

    auto begin() const { return entries_.begin(); }
    auto end() const { return entries_.end(); }

    friend bool operator==(const NSortedByName&, const NSortedByName&) = default;

private:
    static bool IsBefore(const NString& a, const NString& b) { return NString::CompareNoCase(a, b) < 0; }

    /** Where the name stands or belongs. */
    std::size_t PlaceOf(const NString& name) const {
        return std::ranges::lower_bound(entries_, name, IsBefore, &Entry::name) - entries_.begin();
    }
    bool IsAt(std::size_t place, const NString& name) const {
        return place < entries_.size() && !IsBefore(name, entries_[place].name);
    }

    std::vector<Entry> entries_;
};
