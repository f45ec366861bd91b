#pragma once

#include "core/NException.h"
#include "core/NTranslate.h"

/** For a file that cannot be read: `throw NInvalidContents("No TGA header present.")`. */
inline NException NInvalidContents(const NString& problem) {
    return NException(NTranslate("Invalid file contents. ") + NTranslate(problem), 256);
}
