#pragma once

#include <algorithm>
#include <utility>
#include <vector>

/** First in, first out. Keeps its memory: it allocates only when it grows longer than it ever was. */
template <class T> class NQueue {
public:
    bool IsEmpty() const { return first_ == items_.size(); }
    const T& First() const { return items_[first_]; }

    void Add(T item) {
        if (items_.size() == items_.capacity() && first_ > items_.size() / 2) DropTaken();
        items_.push_back(std::move(item));
    }

    T Take() {
        T item = std::move(items_[first_++]);
        if (IsEmpty()) DropTaken();
        return item;
    }

    /** Takes the first item that a condition holds for, or else the first of all. */
    template <class Condition> T TakeFirst(Condition condition) {
        const auto first = items_.begin() + static_cast<std::ptrdiff_t>(first_);
        const auto found = std::find_if(first, items_.end(), condition);
        if (found == first || found == items_.end()) return Take();
        T item = std::move(*found);
        items_.erase(found);
        return item;
    }

    /** Removes an item wherever it stands. */
    void Remove(const T& item) {
        DropTaken();
        std::erase(items_, item);
    }

    void Clear() {
        items_.clear();
        first_ = 0;
    }

private:
    void DropTaken() {
        items_.erase(items_.begin(), items_.begin() + static_cast<std::ptrdiff_t>(first_));
        first_ = 0;
    }

    std::vector<T> items_;
    std::size_t first_ = 0;
};
