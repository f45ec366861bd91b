#include "resources/doc/NHelpTexts.h"

asm(".section .rodata\n"
    "textsBegin: .incbin \"" TEXTS
    "\"\n"
    "textsEnd:\n"
    ".previous");

extern "C" [[gnu::visibility("hidden")]] const std::uint8_t textsBegin[], textsEnd[];

NBytes NHelpTexts() { return {textsBegin, textsEnd}; }
