#include "module/ModuleEntry.h"

#include <dlfcn.h>
#include <mutex>

#include "core/NLibraryLock.h"
#include "core/NThread.h"
#include "core/NTranslate.h"
#include "streams/NFile.h"

static constinit std::recursive_mutex moduleLock;
static constinit NModule* module = nullptr;
static constinit int holdCount = 0;

static void EndSharedWork(void (*endThreads)()) {
    endThreads();
    NLibraryEventProcessor().Clear();
}

/**
 * Goes when the host closes the library and when the process ends. Instances that are left keep their module:
 * threads of the host may still be at work in them.
 */
struct LibraryEnd {
    ~LibraryEnd() { EndSharedWork(NThread::EndAll); }
};

NModuleHold NEnsureModule() {
    static const LibraryEnd libraryEnd;  // made after the other static objects, so it goes before them
    const std::lock_guard guard(moduleLock);
    NGuard([] {
        if (!module) module = NCreateModuleInstance().release();
    });
    if (module && ++holdCount == 1) NGuard([] { module->Initialize(); });
    return NModuleHold(module);
}

void NModuleRelease::operator()(NModule*) const {
    const std::lock_guard guard(moduleLock);
    if (--holdCount > 0) return;
    // Not only when the library is closed: a thread that needs the dynamic linker could not end then.
    EndSharedWork(NThread::StopAll);
    NInstallTranslator(nullptr);
    delete std::exchange(module, nullptr);
}

NString GetGlobalConfigurationPath() {
    if (!module) throw NException("There is no instance of the plug-in.");
    return NFile::CombinePath(module->GetModuleDataPath(), "GlobalConfiguration.xml");
}

/** Keeps the library that a lock lies in until the process ends: we use the lock to our own last moment. */
static void KeepLoaded(const NSynchronizer* lock) {
    Dl_info library;
    if (!dladdr(lock, &library)) return;
    if (void* handle = dlopen(library.dli_fname, RTLD_LAZY | RTLD_NOLOAD | RTLD_NODELETE)) dlclose(handle);
}

NModule* NLibraryDLLInitialize(const NLibraryInitializationParams* params) {
    static NModuleHold hold;
    KeepLoaded(params->lock);
    NMemoryFunctions() = *params->memoryFunctions;
    NShareLibraryLock(*params->lock);
    hold = NEnsureModule();
    return hold.get();
}

bool InitDll() { return true; }
bool ExitDll() { return true; }
