#include <gtest/gtest.h>

#include "streams/NEncoding.h"
#include "streams/NMemoryStream.h"
#include "streams/NStreamReader.h"
#include "streams/NStreamWriter.h"
#include "tests/Texts.h"

using namespace std::literals;

namespace {

NMemoryStream StreamOf(std::string_view text) { return NMemoryStream(NMemoryBlock::Lend(NBytesOf(text))); }

}  // namespace

TEST(NEncoding, WritesAndReadsUTF8) {
    const struct {
        NString text;
        std::string_view bytes;
    } cases[] = {{u"a\u00E9\u20AC\uFFFD", "a\xC3\xA9\xE2\x82\xAC\xEF\xBF\xBD"},
                 {u"\U0001F600a",
                  "\xF0\x9F\x98\x80"
                  "a"},
                 {u"\U0010FFFF", "\xF4\x8F\xBF\xBF"}};
    for (const auto& [text, bytes] : cases) {
        EXPECT_EQ(NToUTF8(text), bytes);
        EXPECT_EQ(NFromUTF8(bytes), text);
    }
}

TEST(NEncoding, LeavesOutHalfCharacters) {
    const char16_t half[] = {0xD800, u'a', 0xDC00, u'b', 0xD800, 0};
    EXPECT_EQ(NToUTF8(half), "b");
}

TEST(NEncoding, ReadsDamagedUTF8) {
    const struct {
        std::string_view bytes;
        NString text;
    } cases[] = {{"\xEF\xBB\xBF"
                  "A",
                  "A"},
                 {"\xC3"
                  "Ab",
                  "\x01"
                  "b"},
                 {"\x80\xFFz", "z"},
                 {"ab\xE2\x82", "ab"},
                 {"ab\0c"sv, "ab"}};
    for (const auto& [bytes, text] : cases) EXPECT_EQ(NFromUTF8(bytes), text);
}

TEST(NEncoding, NarrowsToASCII) {
    EXPECT_EQ(NToASCII(u"\u00C5\u00E9\u1EBF"), "Aee");
    EXPECT_EQ(NToASCII("\xE9"), "\xE9");
    EXPECT_EQ(NEncoding::GetCodec("").Decode("A\xE9\0B"sv), "A\xE9");
}

TEST(NEncoding, KnowsUTF16BySignature) {
    const NEncoding::Codec& codec = NEncoding::GetCodec("Utf-16");
    NMemoryStream stream;
    codec.WriteHeader(stream);
    EXPECT_EQ(NCharactersOf(stream.GetBytes()), "\xFF\xFE");
    stream.Seek(0);
    codec.ReadHeader(stream);
    EXPECT_TRUE(stream.IsEnd());

    for (const std::string_view wrong : {"\xFE\xFF", "\xFF"})
        EXPECT_THROW(
            {
                NMemoryStream other = StreamOf(wrong);
                codec.ReadHeader(other);
            },
            NException);
    EXPECT_EQ(codec.Decode("A\0B"sv), "A");
}

TEST(NEncoding, NamesWhatItDoesNotKnow) {
    EXPECT_EQ(MessageOf([] { NEncoding::GetCodec("ascii"); }), "No codec found for encoding ascii.");
}

TEST(NStreamReader, ReadsTheLinesThatAWriterWrote) {
    const NString lines[] = {u"a\u010Ab", "", NString::Copy(std::string(5000, 'x')), "last"};
    for (const NString name : {"utf-8", "utf-16"}) {
        const NEncoding::Codec& codec = NEncoding::GetCodec(name);
        NMemoryStream stream;
        {
            NStreamWriter writer(stream, codec);
            for (const NString& line : lines) writer.WriteLine(line);
        }
        for (const std::size_t pieceSize : {1, 3, 1024}) {
            stream.Seek(0);
            NStreamReader reader(stream, codec, pieceSize);
            NString line;
            for (const NString& expected : lines) {
                ASSERT_TRUE(reader.ReadLine(line));
                EXPECT_EQ(line, expected);
            }
            EXPECT_FALSE(reader.ReadLine(line));
        }
    }
}

TEST(NStreamReader, EndsLinesAtLineFeedsAndZeros) {
    NMemoryStream stream = StreamOf("ab\r\n\n\0cd"sv);
    NStreamReader reader(stream, NEncoding::GetCodec("utf-8"));
    NString line;
    for (const NString expected : {"ab", "", "", "cd"}) {
        EXPECT_TRUE(reader.ReadLine(line));
        EXPECT_EQ(line, expected);
    }
    EXPECT_FALSE(reader.ReadLine(line));
}

TEST(NStreamReader, ChangesTheCodecFromTheNextLineOn) {
    NMemoryStream stream = StreamOf("\xC3\xA9\n\xC3\xA9");
    NStreamReader reader(stream, NEncoding::GetCodec("utf-8"));
    NString line;
    reader.ReadLine(line);
    EXPECT_EQ(line, u"\u00E9");
    reader.SetCodec(NEncoding::GetCodec(""));
    reader.ReadLine(line);
    EXPECT_EQ(line, "\xC3\xA9");
}
