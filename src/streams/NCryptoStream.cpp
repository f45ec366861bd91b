/*
 * Feeds a key held in memory to the cipher's own ReadKey, and throws where a key is missing.
 */
#include "streams/NCryptoStream.h"

#include "core/NException.h"
#include "streams/NMemoryStream.h"

void NCryptoStream::ReadKeyFromMemory(NBytes key, NKeyUse use) {
    NMemoryStream source(NMemoryBlock::Lend(key));
    ReadKey(source, use);
}

void NCryptoStream::RequireKey(bool hasKey) {
    if (!hasKey) throw NException("The crypto stream has no key.");
}
