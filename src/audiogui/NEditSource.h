#pragma once

#include <functional>

#include "core/NScopedLock.h"

/** What an editor shows and changes, while other threads use it. */
template <class T> struct NEditSource {
    T& object;
    NSynchronizer& lock;
    /** Makes a change, and lets it reach the sound and the host. */
    std::function<void(const std::function<void()>& change)> edit = [](const auto& change) { change(); };

    T Read() const { return Read(std::identity()); }
    /** A part of it, such as one of its members. */
    template <class Part> auto Read(Part part) const {
        const NScopedLock guard(lock);
        return std::invoke(part, std::as_const(object));
    }
    template <class Change> void Edit(Change change) const {
        edit([&] {
            const NScopedLock guard(lock);
            change(object);
        });
    }
};
