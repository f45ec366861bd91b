#pragma once

#include <memory>

#include "module/NModule.h"

/** A library that stays open for as long as this object lives. */
class NLibraryHandle {
public:
    NLibraryHandle() = default;
    explicit NLibraryHandle(NString path);

    const NString& Path() const { return path_; }

    /** The address of what the library exports under a name, or null. */
    void* FindExport(const char* name) const;

    /** Calls a service of the library's module. */
    std::int64_t CallService(const char* name, NHostCallParams& params) const;

    NModule* module = nullptr;  // what a library of ours answers when this one starts it

private:
    void CheckLoaded() const;

    struct Close {
        void operator()(void* library) const;
    };
    NString path_;
    std::unique_ptr<void, Close> library_;
};
