#include "module/ModuleEntry.h"

#include <dlfcn.h>

#include "core/NLibraryLock.h"
#include "core/NLock.h"
#include "core/NThread.h"
#include "streams/NFile.h"

static constinit NLock moduleLock;
static constinit NModule* module = nullptr;
static constinit int holdCount = 0;

/** Ends all that instances share. No thread may be left: if it needed the dynamic linker, it could not end
 * while the library is being closed. */
static void DeleteModule() {
    NThread::StopAll();
    delete std::exchange(module, nullptr);
    NLibraryEventProcessor().Clear();
}

static bool isProcessEnding = false;
static const struct ProcessEnd {
    ~ProcessEnd() {
        isProcessEnding = true;
        NThread::StopAll();
    }
} processEnd;

/**
 * Comes before the static objects go when the library is closed, but after them when the process ends. Then
 * threads of the host may still be at work in living instances, which keep their module.
 */
[[gnu::destructor]] static void CloseLibrary() {
    if (!isProcessEnding) DeleteModule();
}

NModuleHold NEnsureModule() {
    const std::lock_guard guard(moduleLock);
    if (!module) {
        NGuard("NCreateModuleInstance", [] {
            module = NCreateModuleInstance().release();
            module->Initialize();
        });
    }
    if (module) ++holdCount;
    return NModuleHold(module);
}

void NModuleRelease::operator()(NModule*) const {
    const std::lock_guard guard(moduleLock);
    if (--holdCount == 0) DeleteModule();
}

NString GetGlobalConfigurationPath() {
    if (!module) throw NException("There is no instance of the plug-in.");
    return NFile::CombinePath(module->GetModuleDataPath(), "GlobalConfiguration.xml");
}

/** Keeps the library that an address lies in until the process ends. Having us open is not enough: when both
 * are closed together, that library may be gone before our static objects are. */
static void KeepLoaded(const void* address) {
    Dl_info library;
    if (!dladdr(address, &library)) return;
    if (void* handle = dlopen(library.dli_fname, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE)) dlclose(handle);
}

NModule* NLibraryDLLInitialize(const NLibraryInitializationParams* params) {
    KeepLoaded(params->lock);
    NMemoryFunctions() = *params->memoryFunctions;
    NShareLibraryLock(*params->lock);
    return NEnsureModule().release();
}

bool InitDll() { return true; }
bool ExitDll() { return true; }
