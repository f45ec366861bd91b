#include <gtest/gtest.h>

#include "streams/NConsoleStream.h"

TEST(NConsoleStream, WritesToTheStandardOutput) {
    testing::internal::CaptureStdout();
    NConsoleStream().WriteLine(u"\u00E9");
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "\xC3\xA9\n");
}
