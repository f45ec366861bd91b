#pragma once

#include <atomic>
#include <initializer_list>

#include "pluginterfaces/base/funknown.h"

/** Something that hosts hold. It begins with one reference, and goes with the last one. */
template <class... Interfaces> class NVST3Object : public Interfaces... {
public:
    NVST3Object() = default;
    NVST3Object(const NVST3Object&) = delete;
    NVST3Object& operator=(const NVST3Object&) = delete;
    virtual ~NVST3Object() = default;

    Steinberg::uint32 addRef() override { return ++referenceCount_; }
    Steinberg::uint32 release() override {
        const Steinberg::uint32 count = --referenceCount_;
        if (count == 0) delete this;
        return count;
    }

    Steinberg::tresult queryInterface(const Steinberg::TUID id, void** object) override {
        *object = FindInterface(id);
        if (!*object) return Steinberg::kNoInterface;
        addRef();
        return Steinberg::kResultOk;
    }

protected:
    struct Interface {
        const Steinberg::TUID& id;
        void* pointer;
    };

    /** Null for an id that the object does not know. */
    virtual void* FindInterface(const Steinberg::TUID id) = 0;

    static void* FindIn(std::initializer_list<Interface> interfaces, const Steinberg::TUID id) {
        for (const Interface& interface : interfaces)
            if (Steinberg::FUnknownPrivate::iidEqual(interface.id, id)) return interface.pointer;
        return nullptr;
    }

private:
    std::atomic<Steinberg::uint32> referenceCount_ = 1;
};
