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

    /** Takes entries in any order. Of those with the same name only the last one stays. */
    explicit NSortedByName(std::vector<Entry> entries) : entries_(std::move(entries)) {
        const auto isNotBefore = std::not_fn(NString::SortsBefore);
        if (std::ranges::adjacent_find(entries_, isNotBefore, &Entry::name) == entries_.end()) return;

        std::ranges::reverse(entries_);
        std::ranges::stable_sort(entries_, NString::SortsBefore, &Entry::name);
        const auto repeated = std::ranges::unique(entries_, isNotBefore, &Entry::name);
        entries_.erase(repeated.begin(), repeated.end());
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
    /** The index of the name, or the one where it would go. */
    std::size_t PlaceOf(const NString& name) const {
        return std::ranges::lower_bound(entries_, name, NString::SortsBefore, &Entry::name) -
               entries_.begin();
    }
    bool IsAt(std::size_t place, const NString& name) const {
        return place < entries_.size() && !NString::SortsBefore(name, entries_[place].name);
    }

    std::vector<Entry> entries_;
};
