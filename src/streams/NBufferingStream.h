#pragma once

#include <memory>
#include <vector>

#include "streams/NStream.h"

/**
 * Codes what is written to it block by block for an inner stream, or decodes what it reads there. One stream
 * does one of the two. Writers end with FlushBlock.
 */
class NBufferingStream : public NStream {
public:
    /** What happens to the blocks around their coding: nothing, and zeros fill up the last one. */
    class BlockModificationProcessor {
    public:
        virtual ~BlockModificationProcessor() = default;

        virtual void Initialize(std::size_t /*plainSize*/) {}
        virtual void PrepareEncrypt(NWritableBytes /*plain*/) {}
        virtual void AfterEncrypt(NBytes /*coded*/) {}
        virtual void AfterDecrypt(NWritableBytes /*plain*/, NBytes /*coded*/) {}

        /** Codes or decodes the last bytes where they fill no block. False when they have to. */
        virtual bool ModifyTail(NWritableBytes /*tail*/) { return false; }
    };

    /**
     * Makes each block depend on those before it, so that equal ones look different. The data keeps its
     * length: a tail that fills no block is only masked with the last plain block, not enciphered. So data
     * that is shorter than a block stays readable for all.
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

    /** Writes the last bytes, which fill no block. */
    void FlushBlock();

protected:
    /** Without a processor the blocks are coded as they are. */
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
    std::size_t waiting_ = 0;  // bytes at the start of the plain block that are not written yet
    NBytes decoded_;           // what is read but not delivered yet
};
