#include "resources/presets/NCompressorPresets.h"

asm(".section .rodata\n"
    "presetsBegin: .incbin \"" PRESETS
    "\"\n"
    "presetsEnd:\n"
    ".previous");

extern "C" [[gnu::visibility("hidden")]] const std::uint8_t presetsBegin[], presetsEnd[];

NBytes NCompressorPresets() { return {presetsBegin, presetsEnd}; }
