#include "resources/embedded/NEmbeddedPackage.h"

asm(".section .rodata\n"
    "packageBegin: .incbin \"" PACKAGES
    "/package.nrf\"\n"
    "packageEnd:\n"
    "masksBegin: .incbin \"" PACKAGES
    "/masks.nrf\"\n"
    "masksEnd:\n"
    ".previous");

extern "C" [[gnu::visibility("hidden")]] const std::uint8_t packageBegin[], packageEnd[], masksBegin[],
    masksEnd[];

NBytes NEmbeddedPackage() { return {packageBegin, packageEnd}; }
NBytes NEmbeddedMasks() { return {masksBegin, masksEnd}; }
