/*
 * Tests what the base class builds upon Read and Write: lines, whole texts, exact reads, skipping,
 * copying and padding. SlowStream overrides nothing but Read and returns short pieces, so these
 * methods must repeat their reads and cannot rely on a real Seek.
 */
#include <gtest/gtest.h>

#include "streams/NMemoryStream.h"
#include "streams/NStream.h"
#include "tests/Texts.h"

using namespace std::literals;

namespace {

/** Hands out its text three bytes at a time and can do nothing else, like a connection. */
class SlowStream final : public NStream {
public:
    explicit SlowStream(std::string_view text) : text_(NMemoryBlock::Lend(NBytesOf(text))) {}

    // Fewer bytes than asked for do not mean the end here, so a caller has to go on reading.
    NWritableBytes Read(NWritableBytes buffer) override {
        return text_.Read(buffer.first(std::min<std::size_t>(buffer.size(), 3)));
    }

private:
    NMemoryStream text_;
};

}  // namespace

TEST(NStream, ReadsLines) {
    const std::string longLine(3000, 'x');
    // The first pieces are "ab\r" and "\n\nc", so a line break is split between two reads and must
    // still count once. A zero byte ends a line, too.
    SlowStream stream("ab\r\n\nc\xC3\xA9\0d\n\r\n"sv);
    for (const NString& line : NStringList{"ab", "", u"c\u00E9", "d", ""}) EXPECT_EQ(stream.LoadLine(), line);
    EXPECT_EQ(MessageOf([&] { stream.LoadLine(); }), "Could not read a line from the stream.");

    // The last line counts even without a line break, and it takes 1000 reads to get it.
    SlowStream unfinished(longLine);
    EXPECT_EQ(unfinished.LoadLine(), NString::Copy(longLine));
}

TEST(NStream, ReadsWhatItNeedsInSeveralPieces) {
    SlowStream stream("RIFFdata of a file\0\x01\r\t\n"sv);
    std::array<std::uint8_t, 4> name;
    stream.ReadExactly(name);
    EXPECT_EQ(NCharactersOf(name), "RIFF");

    // Skips "data " by reading, the only way forward in such a stream.
    stream.Seek(5, NSeekOrigin::Current);
    EXPECT_EQ(stream.ReadAllText(), "of a file\n\t\n");
    EXPECT_EQ(MessageOf([&] { stream.ReadExactly(name); }),
              "Could not read the required data from the stream.");
}

TEST(NStream, CopiesAllThatFollows) {
    const std::string text(10000, 'x');
    SlowStream stream(text);
    NMemoryStream target;
    stream.Seek(1, NSeekOrigin::Current);
    stream.CopyTo(target);
    EXPECT_EQ(NCharactersOf(target.GetBytes()), std::string_view(text).substr(1));
}

TEST(NStream, WritesTextsAsUTF8) {
    NMemoryStream stream;
    stream.WriteLine(u"\u00E9");
    // A negative count writes nothing, so only the 1025 zeros are expected.
    stream.WritePadding(-5);
    stream.WritePadding(1025);
    EXPECT_TRUE(NCharactersOf(stream.GetBytes()) == "\xC3\xA9\n" + std::string(1025, '\0'));
}

TEST(NStream, NamesTheServiceThatItLacks) {
    SlowStream stream("text");
    // Even an empty write is refused, as the class has no Write of its own.
    EXPECT_EQ(MessageOf([&] { stream.Write({}); }), "Service \"write to stream\" is not implemented.");
    EXPECT_EQ(MessageOf([&] { stream.Seek(-1, NSeekOrigin::Current); }),
              "Service \"backward seek in a stream\" is not implemented.");
}
