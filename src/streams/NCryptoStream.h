#pragma once

#include "streams/NBufferingStream.h"

/** What a key is for. Symmetric ciphers use one key for both. */
enum class NKeyUse { Encrypt, Decrypt };

/** Encrypts what is written to it, or decrypts what is read. Services that a cipher does not have throw. */
class NCryptoStream : public NBufferingStream {
public:
    virtual void SetKeyLength(int /*bits*/) { ThrowNotImplemented("set crypto key length"); }

    virtual void GenerateKeys() = 0;
    virtual void WriteKey(NStream& target, NKeyUse use) = 0;
    virtual void ReadKey(NStream& source, NKeyUse use) = 0;
    void ReadKeyFromMemory(NBytes key, NKeyUse use);

    virtual void SetKeyText(const NString& /*text*/) {
        ThrowNotImplemented("set crypto-stream key in text form");
    }

protected:
    using NBufferingStream::NBufferingStream;
    static void RequireKey(bool hasKey);
};
