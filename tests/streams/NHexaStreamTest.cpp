/*
 * Sends bytes through a hexadecimal stream into a memory stream and reads them back. Further cases
 * cover lower-case digits, an empty text and a character that is no digit.
 */
#include <gtest/gtest.h>

#include "streams/NHexaStream.h"
#include "streams/NMemoryStream.h"
#include "tests/Texts.h"

TEST(NHexaStream, WritesAndReadsDigits) {
    NMemoryStream text;
    NHexaStream stream(text);
    // The values wrap round after 255, so 5000 bytes contain every byte value.
    std::vector<std::uint8_t> bytes(5000);
    for (std::size_t index = 0; index < bytes.size(); ++index)
        bytes[index] = static_cast<std::uint8_t>(index);
    stream.Write(bytes);
    EXPECT_EQ(NCharactersOf(text.GetBytes()).substr(0, 8), "00010203");

    std::vector<std::uint8_t> read(6000);
    // Positions count bytes, not digits. From 1 on, 4999 bytes are left, fewer than the 6000 that
    // there is room for, and ReadFully returns just these.
    stream.Seek(1);
    EXPECT_EQ(stream.GetPosition(), 1);
    const NBytes piece = stream.ReadFully(read);
    EXPECT_TRUE(std::ranges::equal(piece, NBytes(bytes).subspan(1)));
}

TEST(NHexaStream, RefusesWhatIsNoDigit) {
    const struct {
        std::string_view text;
        NString result;
    } cases[] = {{"0aF", "0A"}, {"", ""}, {"0A 0B", "Invalid character to be converted to a number."}};
    for (const auto& [text, result] : cases) {
        NMemoryStream source(NMemoryBlock::Lend(NBytesOf(text)));
        NString read;
        const NString message = MessageOf([&] { read = NHexaStream(source).ReadAllHex(); });
        // A failure leaves read empty, so an empty result for a text that is not empty means that
        // the message is to be compared.
        EXPECT_EQ(read.IsEmpty() && !text.empty() ? message : read, result);
    }
}
