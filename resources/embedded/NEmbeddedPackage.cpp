#include "embedded/NEmbeddedPackage.h"

asm(".section .rodata\n"
    "packageBegin: .incbin \"" PACKAGE_FILE
    "\"\n"
    "packageEnd:\n"
    ".previous");

extern "C" [[gnu::visibility("hidden")]] const std::uint8_t packageBegin[], packageEnd[];

NBytes NEmbeddedPackage() { return {packageBegin, packageEnd}; }
