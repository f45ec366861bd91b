#include <gtest/gtest.h>
#include <iconv.h>

#include "streams/NEncoding.h"
#include "streams/NMemoryStream.h"
#include "streams/NStreamReader.h"
#include "streams/NStreamWriter.h"
#include "tests/Fuzz.h"
#include "tests/Texts.h"

using namespace std::literals;

namespace {

NMemoryStream StreamOf(std::string_view text) { return NMemoryStream(NMemoryBlock::Lend(NBytesOf(text))); }

/** What the system reads a byte as, or 0xFFFD. */
char16_t SystemCharacter(const char* encoding, char byte) {
    const iconv_t converter = iconv_open("UTF-16LE", encoding);
    char16_t unit = 0xFFFD;
    char *from = &byte, *to = reinterpret_cast<char*>(&unit);
    std::size_t fromSize = 1, toSize = sizeof unit;
    iconv(converter, &from, &fromSize, &to, &toSize);
    iconv(converter, nullptr, nullptr, &to, &toSize);
    iconv_close(converter);
    return unit;
}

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

/** The system's own tables are the measure. They differ where they hold later editions. */
TEST(NEncoding, ReadsAndWritesCodePages) {
    const struct {
        NString name;
        const char* systemName;
        std::string_view differences = {};
    } cases[] = {
        {"KOI8-R", "KOI8-R"},
        {"koi8-ru", "KOI8-U"},
        {"latin2", "ISO-8859-2"},
        {"latin3", "ISO-8859-3"},
        {"latin4", "ISO-8859-4"},
        {"cyrillic", "ISO-8859-5"},
        {"ISO-8859-6-I", "ISO-8859-6"},
        {"greek", "ISO-8859-7", "\xA4\xA5\xAA"},
        {"hebrew", "ISO-8859-8", "\xAF\xFD\xFE"},
        {"latin5", "ISO-8859-9"},
        {"ISO-8859-10:1992", "ISO-8859-10"},
        {"ISO-8859-13", "ISO-8859-13"},
        {"latin8", "ISO-8859-14"},
        {"latin10", "ISO-8859-16"},
        {"IBM850", "CP850"},
        {"CP874", "WINDOWS-874"},
        {"IBM866", "CP866"},
        {"CP1250", "CP1250"},
        {"CP1251", "CP1251"},
        {"ISO-8859-1", "CP1252"},
        {"CP1253", "CP1253"},
        {"CP1254", "CP1254"},
        {"CP1255", "CP1255"},
        {"CP1256", "CP1256"},
        {"CP1257", "CP1257"},
        {"CP1258", "CP1258"},
        {"Apple Roman", "MACINTOSH", "\xC6\xF0"},
        {"hp-roman8", "HP-ROMAN8",
         "\x80\x81\x82\x83\x84\x85\x86\x87\x88\x89\x8A\x8B\x8C\x8D\x8E\x8F"
         "\x90\x91\x92\x93\x94\x95\x96\x97\x98\x99\x9A\x9B\x9C\x9D\x9E\x9F"},
    };
    for (const auto& [name, systemName, differences] : cases) {
        SCOPED_TRACE(systemName);
        const NEncoding::Codec& codec = NEncoding::GetCodec(name);
        for (int byte = 1; byte < 256; ++byte) {
            const char character = static_cast<char>(byte);
            if (differences.find(character) != std::string_view::npos) continue;
            const NString text = codec.Decode({&character, 1});
            EXPECT_EQ(text[0], SystemCharacter(systemName, character)) << byte;
            if (text == u"\uFFFD") continue;
            EXPECT_EQ(codec.Encode(text), std::string(1, character));
        }
    }
    EXPECT_EQ(NEncoding::GetCodec("greek").Decode("\xA4"), u"\uFFFD");
    EXPECT_EQ(NEncoding::GetCodec("hebrew").Decode("\xAF"), u"\u203E");
    EXPECT_EQ(NEncoding::GetCodec("hebrew").Encode(u"\u4E2D!"), "!");
}

TEST(NEncoding, NamesWhatItDoesNotKnow) {
    EXPECT_EQ(MessageOf([] { NEncoding::GetCodec("ascii"); }), "No codec found for encoding ascii.");
}

TEST(NStreamReader, ReadsTheLinesThatAWriterWrote) {
    const NString lines[] = {u"a\u010Ab", "", NString::Copy(std::string(5000, 'x')), "last"};
    for (const NString& name : NStringList{"utf-8", "utf-16"}) {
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
    for (const NString& expected : NStringList{"ab", "", "", "cd"}) {
        EXPECT_TRUE(reader.ReadLine(line));
        EXPECT_EQ(line, expected);
    }
    EXPECT_FALSE(reader.ReadLine(line));
}

TEST(NStreamReader, GoesOnAfterAFailure) {
    class : public NStream {
        NWritableBytes Read(NWritableBytes buffer) override {
            if (++reads_ == 2) ThrowReadError();
            buffer[0] = 'a';
            return buffer.first(reads_ < 4 ? 1 : 0);
        }
        int reads_ = 0;
    } stream;
    NStreamReader reader(stream, NEncoding::GetCodec(""));
    NString line;
    EXPECT_THROW(reader.ReadLine(line), NException);
    EXPECT_TRUE(reader.ReadLine(line));
    EXPECT_EQ(line, "aa");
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

TEST(NStreamReader, ReadsDamagedTextsAlikeInAllPieces) {
    const std::vector<std::string> inputs = {"a\xC3\xA9\xE2\x82\xAC\r\n\xF0\x9F\x98\x80z\nlast"s,
                                             "\xFF\xFE"
                                             "a\0\r\0\n\0\xE9\0\0\xD8"s};
    Fuzz(inputs, [](const std::string& input) {
        for (const NString& name : NStringList{"", "utf-8", "utf-16", "koi8-r"}) {
            const NEncoding::Codec& codec = NEncoding::GetCodec(name);
            NMemoryStream stream = StreamOf(input), sameStream = StreamOf(input);
            NStreamReader reader(stream, codec), bytewise(sameStream, codec, 1);
            NString line, sameLine;
            while (reader.ReadLine(line)) {
                ASSERT_TRUE(bytewise.ReadLine(sameLine));
                ASSERT_EQ(line, sameLine);
                codec.Encode(line);
            }
            ASSERT_FALSE(bytewise.ReadLine(sameLine));
        }
    });
}
