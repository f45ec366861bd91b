#pragma once

#include <functional>

#include "core/NScopedLock.h"

/** What an editor shows and changes, while other threads use it. */
template <class T> struct NEditSource {
    T& object;
    NSynchronizer& lock;
    std::function<void()> apply = [] {};  // lets changes reach the sound and the host

    T Read() const {
        const NScopedLock guard(lock);
        return object;
    }
    template <class Change> void Edit(Change change) const {
        {
            const NScopedLock guard(lock);
            change(object);
        }
        apply();
    }
};
