#pragma once

#include <concepts>
#include <utility>

/** A variable of one's own, or one that somebody else owns and keeps for as long. */
template <class T> class NValueStorage {
public:
    NValueStorage(T value = {}) : own_(std::move(value)) {}
    template <std::same_as<T> Bound> NValueStorage(Bound* variable) : bound_(variable) {}

    const T& Get() const { return bound_ ? *bound_ : own_; }
    void Set(T value) { (bound_ ? *bound_ : own_) = std::move(value); }

private:
    T own_{};
    T* bound_ = nullptr;
};
