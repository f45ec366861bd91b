/*
 * Checks how a memory stream writes over and behind its data, how it limits its position, and that
 * streams which start from one block do not change each other's data.
 */
#include <gtest/gtest.h>

#include "streams/NMemoryStream.h"

namespace {

std::string_view TextOf(const NMemoryStream& stream) { return NCharactersOf(stream.GetBytes()); }

}  // namespace

TEST(NMemoryStream, OverwritesAndGrows) {
    NMemoryStream stream;
    stream.WriteString("abcde");
    // From position 2, "123" replaces "cde" and "456" is appended, which makes 8 bytes.
    stream.Seek(2);
    stream.WriteString("123456");
    EXPECT_EQ(TextOf(stream), "ab123456");
    EXPECT_EQ(stream.GetPosition(), 8);
}

TEST(NMemoryStream, KeepsItsPositionWithinTheData) {
    NMemoryStream stream;
    stream.WriteString("abcde");
    const struct {
        std::int64_t offset;
        NSeekOrigin origin;
        std::int64_t position;
    } cases[] = {{1LL << 32, NSeekOrigin::Start, 5}, {INT64_MAX, NSeekOrigin::Current, 5},
                 {-1, NSeekOrigin::End, 4},          {-9, NSeekOrigin::Current, 0},
                 {2, NSeekOrigin::Current, 2},       {-1, NSeekOrigin::Start, 0}};
    // The cases share one stream, so their order matters: -1 from the end leads to 4, -9 from
    // there stops at 0, and 2 from there leads to 2. INT64_MAX is added to position 5 and must not
    // overflow.
    for (const auto& [offset, origin, position] : cases) {
        stream.Seek(offset, origin);
        EXPECT_EQ(stream.GetPosition(), position);
    }
}

TEST(NMemoryStream, LeavesBlocksAsTheyWere) {
    NMemoryStream stream;
    stream.WriteString("old");
    const NMemoryBlock block = stream.GetSharedBlock();
    // The block now belongs to two streams, and both are written to below.
    NMemoryStream second(block);

    stream.Seek(0);
    stream.WriteString("new");
    second.Seek(0, NSeekOrigin::End);
    second.WriteString("er");
    EXPECT_EQ(NCharactersOf(block.Bytes()), "old");
    EXPECT_EQ(TextOf(stream), "new");
    EXPECT_EQ(TextOf(second), "older");
}
