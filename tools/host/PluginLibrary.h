#pragma once

#include <dlfcn.h>
#include <memory>
#include <stdexcept>
#include <string>

/** The library of a plug-in, for as long as it is open. */
class PluginLibrary {
public:
    explicit PluginLibrary(const std::string& path) : library_(dlopen(path.c_str(), RTLD_NOW | RTLD_LOCAL)) {
        if (!library_) throw std::runtime_error(dlerror());
    }

    /** What the library exports under one of two names. */
    template <class Function> Function* Find(const char* name, const char* otherName = "") const {
        void* found = dlsym(library_.get(), name);
        if (!found) found = dlsym(library_.get(), otherName);
        if (!found) throw std::runtime_error(std::string("The library does not export ") + name + ".");
        return reinterpret_cast<Function*>(found);
    }

private:
    struct Close {
        void operator()(void* library) const { dlclose(library); }
    };
    std::unique_ptr<void, Close> library_;
};
