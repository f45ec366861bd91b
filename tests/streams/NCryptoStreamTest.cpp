#include <gtest/gtest.h>
#include <numeric>

#include "streams/NBlowfishStream.h"
#include "streams/NMemoryStream.h"
#include "streams/NRSAStream.h"
#include "tests/Texts.h"

namespace {

using Bytes = std::vector<std::uint8_t>;
using Plain = NBufferingStream::BlockModificationProcessor;
using Chained = NBufferingStream::CBCBlockModification;

/** Both take 8 bytes at a time then. */
void SetBlockSize(NBlowfishStream&) {}
void SetBlockSize(NRSAStream& stream) { stream.SetKeyLength(128); }

/** What another stream deciphers with the same key, written and read in pieces that fit no block. */
template <class Cipher, class Processor> Bytes SendThrough(NBytes data) {
    NMemoryStream coded, key;
    Cipher writer(coded, std::make_unique<Processor>()), reader(coded, std::make_unique<Processor>());
    SetBlockSize(writer);
    SetBlockSize(reader);
    writer.GenerateKeys();
    writer.WriteKey(key, NKeyUse::Decrypt);
    reader.ReadKeyFromMemory(key.GetBytes(), NKeyUse::Decrypt);

    for (; data.size() > 5; data = data.subspan(5)) writer.Write(data.first(5));
    writer.Write(data);
    writer.FlushBlock();
    coded.Seek(0);

    Bytes all, buffer(3);
    for (NBytes piece = reader.Read(buffer); !piece.empty(); piece = reader.Read(buffer))
        all.insert(all.end(), piece.begin(), piece.end());
    return all;
}

}  // namespace

TEST(NCryptoStream, GivesBackDataOfAnyLength) {
    for (const std::size_t size : {0, 1, 7, 8, 9, 16, 20}) {
        Bytes data(size);
        std::iota(data.begin(), data.end(), 1);
        EXPECT_EQ((SendThrough<NBlowfishStream, Chained>(data)), data);
        EXPECT_EQ((SendThrough<NRSAStream, Chained>(data)), data);

        data.resize((size + 7) / 8 * 8);  // zeros fill up the last block
        EXPECT_EQ((SendThrough<NBlowfishStream, Plain>(NBytes(data).first(size))), data);
        EXPECT_EQ((SendThrough<NRSAStream, Plain>(NBytes(data).first(size))), data);
    }
}

TEST(NCryptoStream, RefusesWhatIsCutOff) {
    NMemoryStream coded(NMemoryBlock(Bytes(15)));
    const NString message = "Could not read the required data from the stream.";
    NBlowfishStream blowfish(coded);
    blowfish.GenerateKeys();
    EXPECT_EQ(MessageOf([&] { blowfish.ReadAllText(); }), message);
    EXPECT_EQ(MessageOf([&] { blowfish.ReadKeyFromMemory(Bytes(55), NKeyUse::Encrypt); }), message);

    coded.Seek(0);
    NRSAStream rsa(coded, std::make_unique<Chained>());
    rsa.SetKeyLength(128);
    EXPECT_EQ(MessageOf([&] { rsa.ReadAllText(); }), message);
    EXPECT_EQ(MessageOf([&] { rsa.ReadKeyFromMemory(Bytes(31), NKeyUse::Encrypt); }), message);
}
