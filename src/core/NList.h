#pragma once

#include <algorithm>
#include <initializer_list>
#include <iterator>
#include <utility>
#include <vector>

#include "core/NException.h"

/**
 * A list with checked indices. It holds values, std::unique_ptr to objects that belong to it, or plain
 * pointers to objects that belong to others.
 */
template <class T> class NList {
public:
    NList() = default;
    NList(std::initializer_list<T> items) : items_(items) {}

    int Count() const { return static_cast<int>(items_.size()); }
    bool IsEmpty() const { return items_.empty(); }

    T& operator[](int index) { return items_[Checked(index)]; }
    const T& operator[](int index) const { return items_[Checked(index)]; }

    auto begin() { return items_.begin(); }
    auto end() { return items_.end(); }
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

    T& Add(T item) { return items_.emplace_back(std::move(item)); }

    /** Inserts an item before the one at the index, or at the nearer end, and returns its index. */
    int InsertAt(int index, T item) {
        index = std::clamp(index, 0, Count());
        items_.insert(begin() + index, std::move(item));
        return index;
    }

    void RemoveAt(int index) { items_.erase(begin() + Checked(index)); }

    /** Removes an item wherever it stands. */
    void Remove(const T& item) { std::erase(items_, item); }

    /** Removes an item and hands it over. */
    T Take(int index) {
        T item = std::move((*this)[index]);
        RemoveAt(index);
        return item;
    }

    /** Moves an item to another index. Indices outside the list mean its nearer end. */
    void Move(int from, int to) {
        if (IsEmpty()) return;
        from = std::clamp(from, 0, Count() - 1);
        to = std::clamp(to, 0, Count() - 1);
        if (from < to) std::rotate(begin() + from, begin() + from + 1, begin() + to + 1);
        if (to < from) std::rotate(begin() + to, begin() + from, begin() + from + 1);
    }

    /** Moves all items of another list to the end of this one. */
    void AppendAll(NList&& source) {
        items_.insert(end(), std::move_iterator(source.begin()), std::move_iterator(source.end()));
        source.Clear();
    }

    void Clear() { items_ = std::vector<T>(); }

    friend bool operator==(const NList&, const NList&) = default;

private:
    std::size_t Checked(int index) const {
        if (index < 0 || index >= Count()) throw NException("Index out of range.");
        return static_cast<std::size_t>(index);
    }

    std::vector<T> items_;
};
