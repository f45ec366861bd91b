#pragma once

#include <functional>

#include "core/NLock.h"
#include "xml/NXMLStoreContext.h"

/** Where a preset stands among all of its kind. */
struct NPresetPlace {
    int number = 0;
    /** Its folders and name, which lead to it also when others came before it. Old states have none. */
    NString path = {};

    bool operator==(const NPresetPlace&) const = default;
};

/** The preset that an object was given last. Any thread may ask for it. */
class NLastPreset {
public:
    NLastPreset() = default;
    NLastPreset(const NLastPreset& other) : place_(other.Get()) {}
    NLastPreset& operator=(const NLastPreset& other) {
        Restore(other.Get());
        return *this;
    }

    NPresetPlace Get() const;
    void Set(NPresetPlace place);
    /** After Set, but not when saved settings bring another one. */
    std::function<void()> onChange;

    void Store(const NXMLStoreContext& context);

private:
    void Restore(NPresetPlace place);

    mutable NLock lock_;
    NPresetPlace place_;
};
