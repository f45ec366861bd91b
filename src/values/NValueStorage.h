#pragma once

#include <atomic>

/**
 * Holds a value, or refers to a variable that outlives it. Accesses are atomic, so that the audio thread can
 * read a number while a window changes it.
 */
template <class T> class NValueStorage {
public:
    NValueStorage(T value = {}) : own_(value) {}
    /** A template, so that 0 is a value and not a null pointer. */
    template <class Bound> NValueStorage(Bound* variable) : bound_(variable) {}

    T Get() const { return Variable().load(std::memory_order_relaxed); }
    void Set(T value) { Variable().store(value, std::memory_order_relaxed); }

    /** Refers to the same value, which has to live as long. */
    NValueStorage GetReference() { return bound_ ? bound_ : &own_; }

private:
    std::atomic_ref<T> Variable() const { return std::atomic_ref(bound_ ? *bound_ : own_); }

    mutable T own_{};
    T* bound_ = nullptr;
};
