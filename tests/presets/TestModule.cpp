#include "module/ModuleEntry.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }
