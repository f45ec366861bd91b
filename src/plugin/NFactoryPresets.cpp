#include "plugin/NFactoryPresets.h"

#include "core/NException.h"
#include "module/ModuleEntry.h"

NXMLItem NLoadFactoryPresets() {
    NXMLItem presets;
    NGuard([&] {
        const NModuleHold module = NEnsureModule();
        NMemoryStream document = module->Resources().Find("npresets").Open();
        presets.LoadFromStream(document);
    });
    return presets;
}
