/*
 * Declares a Blowfish cipher stream that holds its raw key next to the tables derived from it.
 */
#pragma once

#include <array>

#include "streams/NCryptoStream.h"

/** Encrypts with Blowfish, in blocks of 8 bytes. */
class NBlowfishStream final : public NCryptoStream {
public:
    explicit NBlowfishStream(NStream& inner, std::unique_ptr<BlockModificationProcessor> processor = nullptr);

    void GenerateKeys() override;
    void WriteKey(NStream& target, NKeyUse use) override;
    void ReadKey(NStream& source, NKeyUse use) override;

    /** The key is the low byte of each character, cut or zero-padded to 56 bytes. */
    void SetKeyText(const NString& text) override;

private:
    using Key = std::array<std::uint8_t, 56>;
    /* SetKey fills this as one run of bytes, so the subkeys must stay before the boxes, with no
       other field between. */
    struct Tables {
        std::array<std::uint32_t, 18> subkeys;
        std::array<std::array<std::uint32_t, 256>, 4> boxes;
    };
    static const Tables initialTables;

    void SetKey(const Key& key);
    void EncryptBlock(NBytes plain, NWritableBytes coded) override;
    void DecryptBlock(NBytes coded, NWritableBytes plain) override;
    /* A template, since decryption passes a reversed view instead of the array. */
    template <class Subkeys> void Run(const Subkeys& subkeys, NBytes from, NWritableBytes to) const;
    std::uint32_t Substitute(std::uint32_t half) const;

    /* True once SetKey has run; key_ and tables_ are not filled before. */
    bool hasKey_ = false;
    Key key_;
    Tables tables_;
};
