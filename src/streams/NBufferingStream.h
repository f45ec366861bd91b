#pragma once

#include <memory>
#include <vector>

#include "streams/NStream.h"

/**
 * A block cipher over another stream: encrypts what is written to it, or decrypts what it reads there. One
 * stream does one of the two. End writing with FlushBlock.
 */
class NBufferingStream : public NStream {
public:
    /** The mode of operation. This one encrypts each block by itself and zero-pads the last (ECB). */
    class BlockModificationProcessor {
    public:
        virtual ~BlockModificationProcessor() = default;

        virtual void Initialize(std::size_t /*plainSize*/) {}
        virtual void PrepareEncrypt(NWritableBytes /*plain*/) {}
        virtual void AfterEncrypt(NBytes /*coded*/) {}
        virtual void AfterDecrypt(NWritableBytes /*plain*/, NBytes /*coded*/) {}

        /** Masks or unmasks a partial last block. False when it is to be padded instead. */
        virtual bool ModifyTail(NWritableBytes /*tail*/) { return false; }
    };

    /**
     * Cipher block chaining from a zero initialization vector. The data keeps its length: a partial last
     * block is not encrypted but XORed with the plain block before it, so data that is shorter than one
     * block stays readable for all.
     */
    class CBCBlockModification final : public BlockModificationProcessor {
    public:
        void Initialize(std::size_t plainSize) override;
        void PrepareEncrypt(NWritableBytes plain) override;
        void AfterEncrypt(NBytes coded) override;
        void AfterDecrypt(NWritableBytes plain, NBytes coded) override;
        bool ModifyTail(NWritableBytes tail) override;

    private:
        std::vector<std::uint8_t> lastPlain_;
        std::vector<std::uint8_t> lastCoded_;
    };

    void Write(NBytes bytes) override;
    NWritableBytes Read(NWritableBytes buffer) override;

    /** Writes the partial last block. */
    void FlushBlock();

protected:
    /** Without a processor each block is encrypted by itself. */
    NBufferingStream(NStream& inner, std::unique_ptr<BlockModificationProcessor> processor);

    void SetBlockSizes(std::size_t plain, std::size_t coded);

    virtual void EncryptBlock(NBytes plain, NWritableBytes coded) = 0;
    virtual void DecryptBlock(NBytes coded, NWritableBytes plain) = 0;

private:
    void RequireBlockSizes() const;
    void WriteBlock();
    NBytes ReadBlock();

    NStream& inner_;
    std::unique_ptr<BlockModificationProcessor> processor_;
    std::vector<std::uint8_t> plain_;
    std::vector<std::uint8_t> coded_;
    std::size_t waiting_ = 0;  // bytes of the plain block that are filled but not written yet
    NBytes decoded_;           // bytes that are decrypted but not delivered yet
};
