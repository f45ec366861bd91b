#include <ctime>
#include <gtest/gtest.h>

#include "core/NDateTime.h"
#include "tests/Texts.h"

TEST(NDateTime, ReadsAndWritesTexts) {
    const NDateTime time = NDateTime::Parse("  2013-06-17 08:30:05.250000 ");
    EXPECT_EQ(time, (NDateTime{8, 30, 5, 250000, 2013, 6, 17}));
    EXPECT_EQ(time.ToString(), "2013-06-17 08:30:05");
    EXPECT_EQ(time.TimeToString(true), "08:30:05.250000");
    EXPECT_EQ((NDateTime{8, 30, 5, 4000}.TimeToString(true)), "08:30:05.004000");

    EXPECT_EQ(NDateTime::Parse("2013-06 08:30"), (NDateTime{8, 30, 0, 0, 2013, 6, 1}));
    for (const NString& text : NStringList{"2013-06-17", "", " "})
        EXPECT_EQ(MessageOf([&] { NDateTime::Parse(text); }), "Invalid datetime format.");
}

TEST(NDateTime, CountsDaysAndSeconds) {
    const struct {
        std::int16_t year;
        std::uint8_t month, day;
        int number;
    } days[] = {{1, 1, 1, 0},
                {1900, 3, 1, 693654},
                {2000, 1, 1, 730119},
                {2000, 3, 1, 730179},
                {9999, 12, 31, 3652058}};
    for (const auto& [year, month, day, number] : days) {
        const NDateTime date{0, 0, 0, 0, year, month, day};
        EXPECT_EQ(date.DateToDayNumber(), number);
        NDateTime back;
        back.DayNumberToDate(number);
        EXPECT_EQ(back, date);
    }
    EXPECT_EQ((NDateTime{0, 0, 1, 0, 1, 1, 2}.ToSeconds()), 86401);
}

TEST(NDateTime, KnowsTheClock) {
    constexpr std::int64_t secondsBefore1970 = 62135596800;
    EXPECT_NEAR(NDateTime::SystemTime().ToSeconds() - secondsBefore1970, std::time(nullptr), 1);
    EXPECT_NEAR(NDateTime::LocalTime().ToSeconds(), NDateTime::SystemTime().ToSeconds(), 15 * 3600);
}

TEST(NFormatTimeSpan, UsesTheTwoLargestUnits) {
    EXPECT_EQ(NFormatTimeSpan(59), "0 min, 59 sec");
    EXPECT_EQ(NFormatTimeSpan(3725), "1 hours, 2 min");
    EXPECT_EQ(NFormatTimeSpan(90000), "1 days, 1 hours");
}
