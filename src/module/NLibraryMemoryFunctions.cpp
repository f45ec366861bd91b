#include "module/NLibraryMemoryFunctions.h"

#include <cstdlib>

#include "core/NException.h"
#include "core/NTranslate.h"

namespace {

void* Checked(void* block) {
    if (!block) throw NException(NTranslate("Out of memory."));
    return block;
}

void* Allocate(std::size_t size) { return Checked(std::malloc(size)); }

void Free(void* block) {
    if (!block) throw NException("NULL cannot be released.");
    std::free(block);
}

void* Reallocate(void* block, std::size_t size) {
    if (!block) return size > 0 ? NMemoryFunctions().allocate(size) : nullptr;
    if (size > 0) return Checked(std::realloc(block, size));
    NMemoryFunctions().free(block);
    return nullptr;
}

void DoNothing() {}

}  // namespace

NLibraryMemoryFunctions& NMemoryFunctions() {
    static constinit NLibraryMemoryFunctions functions{Allocate, Free, Reallocate, {DoNothing, DoNothing}};
    return functions;
}
