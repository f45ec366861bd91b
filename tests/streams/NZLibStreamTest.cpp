/*
 * Checks the compressing and decompressing stream against zlib itself: what one side writes, the
 * other has to read. Further tests cover seeking, damaged and cut data, the limits for the
 * inflated size, and writing after Finish. The data comes from a generator with a fixed seed, and
 * memory streams take the place of files.
 */
#include <gtest/gtest.h>
#include <random>

#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "streams/NZLibStream.h"
#include "tests/Fuzz.h"
#include "tests/Texts.h"

namespace {

// Values from 0 to 63 use 6 of 8 bits, so the data can be compressed, but not by much. The
// generator starts anew in each call and gives the same bytes again.
std::vector<std::uint8_t> RandomData(std::size_t size) {
    std::vector<std::uint8_t> data(size);
    std::ranges::generate(data, [random = std::minstd_rand()]() mutable { return random() & 0x3F; });
    return data;
}

std::vector<std::uint8_t> CompressedByZLib(const std::vector<std::uint8_t>& data) {
    // The buffer has room for the worst case. compress then sets size to what it really used, and
    // the rest is cut off.
    uLongf size = compressBound(data.size());
    std::vector<std::uint8_t> compressed(size);
    EXPECT_EQ(compress(compressed.data(), &size, data.data(), data.size()), Z_OK);
    compressed.resize(size);
    return compressed;
}

// The data is inflated while CopyTo reads it, so a failure shows up there.
NString FailureOfReading(NBytes compressed) {
    NMemoryStream source(NMemoryBlock::Lend(compressed)), target;
    return MessageOf([&] { NZLibStream(source, NZLibStream::Mode::Decompress).CopyTo(target); });
}

}  // namespace

class NZLibStreamOfSize : public testing::TestWithParam<std::size_t> {};
// No data at all, sizes just below, at and above 4096, and one of many times that: errors at the
// edge of a buffer show up at such sizes.
INSTANTIATE_TEST_SUITE_P(Buffers, NZLibStreamOfSize, testing::Values(0, 4095, 4096, 4097, 65536));

TEST_P(NZLibStreamOfSize, WritesWhatZLibReads) {
    const std::vector<std::uint8_t> data = RandomData(GetParam());
    NMemoryStream target;
    NZLibStream stream(target, NZLibStream::Mode::Compress);
    stream.Write(data);
    // Must come before the target is read, as the compressed data is complete only then.
    stream.Finish();
    EXPECT_EQ(stream.GetPosition(), data.size());

    // Has room for one byte too many, so that surplus data would show as a wrong size. It also
    // keeps the buffer from being empty when there is no data.
    std::vector<std::uint8_t> read(data.size() + 1);
    uLongf size = read.size();
    ASSERT_EQ(uncompress(read.data(), &size, target.GetBytes().data(), target.GetBytes().size()), Z_OK);
    read.resize(size);
    EXPECT_TRUE(read == data);
}

TEST_P(NZLibStreamOfSize, ReadsWhatZLibWrote) {
    const std::vector<std::uint8_t> data = RandomData(GetParam());
    NMemoryStream source((NMemoryBlock(CompressedByZLib(data))));
    NZLibStream stream(source, NZLibStream::Mode::Decompress);

    NMemoryStream read;
    stream.CopyTo(read);
    EXPECT_TRUE(std::ranges::equal(read.GetBytes(), data));
    EXPECT_TRUE(stream.IsEnd());
    // The position counts inflated bytes, not those taken from the source.
    EXPECT_EQ(stream.GetPosition(), data.size());
}

TEST(NZLibStream, SeeksForwardInWhatItReads) {
    const std::vector<std::uint8_t> data = RandomData(10000);
    NMemoryStream source((NMemoryBlock(CompressedByZLib(data))));
    NZLibStream stream(source, NZLibStream::Mode::Decompress);
    std::uint8_t byte = 0;
    // Compressed data has no direct way to a position, so the 9000 bytes before it have to be
    // inflated and dropped.
    stream.Seek(9000);
    stream.ReadExactly({&byte, 1});
    EXPECT_EQ(byte, data[9000]);
}

TEST(NZLibStream, RefusesDamagedData) {
    const char* failure = "The compressed stream has invalid content.";
    std::vector<std::uint8_t> compressed = CompressedByZLib(RandomData(10000));
    // The last four bytes are a checksum. All data can be inflated without the last of them, yet
    // the stream has to notice that it is missing.
    EXPECT_EQ(FailureOfReading(NBytes(compressed).first(compressed.size() - 1)), failure);
    EXPECT_EQ(FailureOfReading({}), failure);
    // Now the length is right, but the checksum does not fit the data.
    compressed.back() ^= 1;
    EXPECT_EQ(FailureOfReading(compressed), failure);
}

TEST(NZLibStream, EndsWhereMemoryWould) {
    // Zeros alone shrink to about a thousandth and meet the limit for unlikely data. With 32 KiB
    // of random bytes in each MiB, which take about 24 KiB, the ratio is only about 40 to 1, and
    // the other limit applies.
    const std::pair<std::size_t, std::int64_t> cases[] = {{0, NZLibStream::mostUnlikelyBytes},
                                                          {1 << 15, NZLibStream::mostInflatedBytes}};
    for (const auto& [randomBytes, mostBytes] : cases) {
        std::vector<std::uint8_t> piece = RandomData(randomBytes);
        // Fills the rest of the MiB with zeros.
        piece.resize(1 << 20);
        NMemoryStream compressed;
        NZLibStream bomb(compressed, NZLibStream::Mode::Compress, 20);
        const int mostTimes = static_cast<int>(mostBytes / piece.size());
        // Writes one piece more than the limit allows. All the others can be read below, and the
        // read after them has to fail.
        for (int times = 0; times <= mostTimes; ++times) bomb.Write(piece);
        bomb.Finish();
        compressed.Seek(0);

        NZLibStream inflated(compressed, NZLibStream::Mode::Decompress);
        for (int times = 0; times < mostTimes; ++times) inflated.ReadExactly(piece);
        EXPECT_EQ(MessageOf([&] { inflated.Read(piece); }), "The compressed stream is too large.");
    }
}

TEST(NZLibStream, WritesNothingBehindTheEnd) {
    NMemoryStream target;
    NZLibStream stream(target, NZLibStream::Mode::Compress);
    stream.Finish();
    EXPECT_EQ(MessageOf([&] { stream.WriteString("more"); }),
              "Service \"write to stream\" is not implemented.");
}

TEST(NZLibStream, SurvivesDamagedHexadecimalTexts) {
    std::vector<std::string> inputs;
    // Fuzz starts from these intact texts. Changes to them can hit the digits as well as the
    // compressed data behind them.
    for (const std::size_t size : {0, 100, 5000}) {
        NMemoryStream text;
        NHexaStream(text).Write(CompressedByZLib(RandomData(size)));
        inputs.emplace_back(NCharactersOf(text.GetBytes()));
    }
    Fuzz(inputs, [](const std::string& input) {
        NMemoryStream text(NMemoryBlock::Lend(NBytesOf(input))), target;
        NHexaStream bytes(text);
        NZLibStream(bytes, NZLibStream::Mode::Decompress).CopyTo(target);
    });
}
