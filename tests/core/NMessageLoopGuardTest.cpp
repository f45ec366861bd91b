#include <future>
#include <gtest/gtest.h>

#include "core/NMessageLoopGuard.h"
#include "tests/Texts.h"

TEST(NMessageLoopGuard, KeepsOtherThreadsOutWhileItLasts) {
    NMessageLoopCounter counter;
    const auto messageElsewhere = [&] {
        return std::async(std::launch::async, [&] { return MessageOf([&] { counter.CheckThread(); }); })
            .get();
    };
    {
        const NMessageLoopGuard outer(counter);
        const NMessageLoopGuard inner(counter);
        EXPECT_FALSE(counter.IsIdle());
        EXPECT_EQ(messageElsewhere(), "MessageLoopCounter not available.");
        counter.CheckThread();
    }
    EXPECT_TRUE(counter.IsIdle());
    EXPECT_EQ(messageElsewhere(), "(nothing was thrown)");
}
