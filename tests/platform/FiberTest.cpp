#include <gmock/gmock.h>
#include <optional>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "platform/Fiber.h"

TEST(Fiber, PausesInACatchBlockAndGoesOnOnAnotherThread) {
    std::vector<std::string> story;
    std::optional<Fiber> fibers[2];
    const auto tell = [&](int self) {
        try {
            throw std::runtime_error("error " + std::to_string(self));
        } catch (...) {
            story.push_back("caught");
            fibers[self]->Pause();
            try {
                throw;
            } catch (const std::runtime_error& error) {
                story.push_back(error.what());
            }
        }
    };
    for (int self : {0, 1}) fibers[self].emplace([&tell, self] { tell(self); });
    for (int self : {0, 1}) fibers[self]->Resume();
    EXPECT_EQ(std::uncaught_exceptions(), 0);
    EXPECT_FALSE(std::current_exception());
    std::thread([&] { fibers[0]->Resume(); }).join();
    EXPECT_FALSE(fibers[1]->HasEnded());
    fibers[1]->Resume();
    EXPECT_TRUE(fibers[0]->HasEnded() && fibers[1]->HasEnded());
    EXPECT_THAT(story, testing::ElementsAre("caught", "caught", "error 0", "error 1"));
}

TEST(Fiber, StacksAreUsedAgain) {
    const auto useStack = [](int depth, auto& self) -> int {
        volatile char room[1000] = {};
        return depth == 0 ? room[0] : self(depth - 1, self) + room[500];
    };
    for (int round = 0; round < 1000; ++round) {
        int result = -1;
        Fiber fiber([&] { result = useStack(200, useStack); });
        fiber.Resume();
        EXPECT_EQ(result, 0);
    }
}
