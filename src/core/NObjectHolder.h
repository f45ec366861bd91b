#pragma once

#include <concepts>
#include <memory>

#include "core/NObject.h"

/** An object that belongs to the holder, or to somebody else who keeps it alive, or none. */
template <class T> class NObjectHolder {
public:
    NObjectHolder(T* borrowed = nullptr) : object_(borrowed, {.owns = false}) {}
    template <std::derived_from<T> Object>
    NObjectHolder(std::unique_ptr<Object> owned) : object_(owned.release(), {.owns = true}) {}

    T* Get() const { return object_.get(); }

private:
    struct Deleter {
        bool owns;
        void operator()(NObject* object) const {
            if (owns) delete object;
        }
    };
    std::unique_ptr<T, Deleter> object_;
};
