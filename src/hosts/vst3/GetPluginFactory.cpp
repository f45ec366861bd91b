#include "hosts/vst3/NPluginFactory.h"
#include "module/ModuleEntry.h"

// Where VST3 hosts begin.

NBREVANE_EXPORT Steinberg::IPluginFactory* GetPluginFactory() {
    NPluginFactory& factory = NPluginFactory::Get();
    factory.addRef();
    return &factory;
}

/** The first instance starts the library, and the last one ends it. */
NBREVANE_EXPORT bool ModuleEntry(void*) { return true; }
NBREVANE_EXPORT bool ModuleExit() { return true; }
