#include "module/NLibraryHandle.h"

#include <dlfcn.h>

#include "core/NTranslate.h"
#include "streams/NEncoding.h"

NLibraryHandle::NLibraryHandle(NString path)
    : path_(std::move(path)), library_(dlopen(NToUTF8(path_).c_str(), RTLD_NOW | RTLD_LOCAL)) {}

void NLibraryHandle::Close::operator()(void* library) const { dlclose(library); }

void NLibraryHandle::CheckLoaded() const {
    if (!library_) throw NException(NTranslate("Dynamic link library has not been loaded."));
}

void* NLibraryHandle::FindExport(const char* name) const {
    CheckLoaded();
    return dlsym(library_.get(), name);
}

std::int64_t NLibraryHandle::CallService(const char* name, NHostCallParams& params) const {
    CheckLoaded();
    if (!module) throw NException(NTranslate("The library does not support Tarvik service access."));
    return module->CallService(name, params);
}
