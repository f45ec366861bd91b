#pragma once

#include <cstddef>

/**
 * The memory functions that modules of the library share with each other. Objects and texts of the library
 * have their memory from the ordinary allocator.
 */
struct NLibraryMemoryFunctions {
    void* (*allocate)(std::size_t size);
    void (*free)(void* block);
    void* (*reallocate)(void* block, std::size_t size);  // without a block or a size: one of the two above
    void (*hooks[2])();                                  // do nothing
};

/** What this module uses: functions of its own, until a module that starts it puts others here. */
NLibraryMemoryFunctions& NMemoryFunctions();
