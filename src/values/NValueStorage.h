#pragma once

#include <atomic>

/**
 * A variable of one's own, or one that somebody else owns and keeps for as long. Each access takes the whole
 * of it, so that sound can run on a number while a window changes it.
 */
template <class T> class NValueStorage {
public:
    NValueStorage(T value = {}) : own_(value) {}
    /** A template, so that 0 is a number and a pointer to another type is an error. */
    template <class Bound> NValueStorage(Bound* variable) : bound_(variable) {}

    T Get() const { return Variable().load(std::memory_order_relaxed); }
    void Set(T value) { Variable().store(value, std::memory_order_relaxed); }

private:
    std::atomic_ref<T> Variable() const { return std::atomic_ref(bound_ ? *bound_ : own_); }

    mutable T own_{};
    T* bound_ = nullptr;
};
