#pragma once

#include <memory>
#include <vector>

#include "core/NObject.h"

/**
 * Objects that other parts of the program keep with one of ours, such as the native cursor made from a
 * cursor: at most one of each type. They are deleted with it. Copies of it have their own.
 */
class NAttachments {
public:
    NAttachments() = default;
    NAttachments(const NAttachments&) {}
    NAttachments(NAttachments&&) = default;
    NAttachments& operator=(const NAttachments&) { return *this; }
    NAttachments& operator=(NAttachments&&) = default;

    /** The attached object of the type, or null. */
    template <class Object> Object* Find() const {
        for (const auto& object : objects_)
            if (auto* found = dynamic_cast<Object*>(object.get())) return found;
        return nullptr;
    }

    /** Replaces the attached object of the same type. */
    template <class Object> Object& Attach(std::unique_ptr<Object> object) {
        Remove<Object>();
        objects_.push_back(std::move(object));
        return static_cast<Object&>(*objects_.back());
    }

    template <class Object> void Remove() {
        std::erase_if(objects_, [](const auto& object) { return dynamic_cast<Object*>(object.get()); });
    }

    void Clear() { objects_.clear(); }

private:
    std::vector<std::unique_ptr<NObject>> objects_;
};
