#include "streams/NCryptoStream.h"

#include "streams/NMemoryStream.h"

void NCryptoStream::ReadKeyFromMemory(NBytes key, NKeyUse use) {
    NMemoryStream source(NMemoryBlock::Lend(key));
    ReadKey(source, use);
}
