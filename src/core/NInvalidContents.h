#pragma once

#include "core/NException.h"
#include "core/NTranslate.h"

/** What is thrown for a file that cannot be read, with the reason: `throw NInvalidContents("No TGA header
 * present.")`. */
inline NException NInvalidContents(const NString& problem) {
    return NException(NTranslate("Invalid file contents. ") + NTranslate(problem), 256);
}
