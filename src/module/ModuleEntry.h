#pragma once

#include <memory>

#include "core/NSynchronizer.h"
#include "module/NLibraryMemoryFunctions.h"
#include "module/NModule.h"

/** Makes the module of this library. Every plug-in and every program of ours defines its own. */
std::unique_ptr<NModule> NCreateModuleInstance();

struct NModuleRelease {
    void operator()(NModule*) const;
};

/** Keeps the module of the process. */
using NModuleHold = std::unique_ptr<NModule, NModuleRelease>;

/**
 * The one module of the process. The first caller creates it, and it goes with the last hold: so each
 * instance of a plug-in, whatever the host calls it through, has one from its first moment to its last. Null
 * when the module cannot be created. Not for threads of the library: the last hold waits for their end.
 */
NModuleHold NEnsureModule();

/** The file with the settings of all instances. */
NString GetGlobalConfigurationPath();

/** What a module of the library hands to one that it has loaded. */
struct NLibraryInitializationParams {
    const NLibraryMemoryFunctions* memoryFunctions;
    NSynchronizer* lock;
    NString path;  // of the loaded one, as the caller knows it
};

#define NBREVANE_EXPORT extern "C" [[gnu::visibility("default")]]

/** Starts this library for another module, which gets ours for as long as it keeps us open, or null. */
NBREVANE_EXPORT NModule* NLibraryDLLInitialize(const NLibraryInitializationParams* params);

/** Do nothing: the first instance starts the library, and the last one ends it. */
NBREVANE_EXPORT bool InitDll();
NBREVANE_EXPORT bool ExitDll();
