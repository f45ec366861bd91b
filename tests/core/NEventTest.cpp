#include <gmock/gmock.h>
#include <thread>

#include "core/NEvent.h"
#include "core/NKeyboardShortcut.h"
#include "tests/Texts.h"

using testing::ElementsAre;

struct Number {
    NEventProcessor* sender = nullptr;
    int value = 0;
};

/** Writes down what reaches it, and does what the test wants a handler to do. */
struct Listener : NEventTarget {
    Listener(
        std::vector<int>& log, int name, std::function<void()> action = [] {})
        : log_(log), name_(name), action_(std::move(action)) {}

    void OnNumber(const Number& number) {
        log_.push_back(name_ + number.value);
        action_();
    }
    void OnAnything() { log_.push_back(name_); }

private:
    std::vector<int>& log_;
    int name_;
    std::function<void()> action_;
};

class NEventTest : public testing::Test {
protected:
    std::unique_ptr<Listener> Connect(
        int name, std::function<void()> action = [] {}) {
        auto listener = std::make_unique<Listener>(log, name, std::move(action));
        event->Connect<&Listener::OnNumber>(listener.get());
        return listener;
    }

    std::vector<int> log;
    NEventProcessor processor;
    std::unique_ptr<NEvent<Number>> event = std::make_unique<NEvent<Number>>();
};

TEST_F(NEventTest, ReachesHandlersInTheOrderOfConnectionUntilTheirTargetGoes) {
    auto first = Connect(10);
    auto second = Connect(20);
    event->Connect<&Listener::OnAnything>(first.get());
    event->Fire({.value = 1});
    first.reset();
    event->Fire({.value = 2});
    EXPECT_THAT(log, ElementsAre(11, 21, 10, 22));
}

TEST_F(NEventTest, DeliversPostsOfAllEventsInTheirOrder) {
    NEvent<Number> other;
    const auto listener = Connect(10, [&] {
        if (log.size() == 3) other.Post(processor, {.value = 4});
    });
    other.Connect<&Listener::OnNumber>(listener.get());

    event->Post(processor, {.value = 1});
    other.Post(processor, {.value = 2});
    event->Post(processor, {.value = 3});
    EXPECT_THAT(log, ElementsAre());
    processor.ProcessQueue();
    EXPECT_THAT(log, ElementsAre(11, 12, 13, 14));
}

TEST_F(NEventTest, PostsToTheLibrarysProcessorWhereNoneIsNamed) {
    const auto listener = Connect(10);
    event->Post({.value = 1});
    EXPECT_THAT(log, ElementsAre());
    NLibraryEventProcessor().ProcessQueue();
    EXPECT_THAT(log, ElementsAre(11));
}

TEST_F(NEventTest, PassesOnToAnotherEventTheWayItCame) {
    NEvent<Number> source;
    source.Connect<&NEvent<Number>::Fire>(event.get());
    const auto listener = Connect(10);
    source.Fire({.value = 1});
    EXPECT_THAT(log, ElementsAre(11));
    source.Post(processor, {.value = 2});
    processor.ProcessQueue();
    EXPECT_THAT(log, ElementsAre(11, 12));
}

TEST_F(NEventTest, ForgetsPostsWithTheEventOrTheProcessor) {
    EXPECT_FALSE(event->Post(processor, {.value = 1}));
    const auto listener = Connect(10);
    EXPECT_TRUE(event->Post(processor, {.value = 2}));
    event = std::make_unique<NEvent<Number>>();
    event->Connect<&Listener::OnNumber>(listener.get());
    {
        NEventProcessor shortLived;
        event->Post(shortLived, {.value = 3});
    }
    event->Post(processor, {.value = 4});
    processor.ProcessQueue();
    EXPECT_THAT(log, ElementsAre(14));
}

TEST_F(NEventTest, KeepsTheRestWhenAHandlerThrows) {
    const auto listener = Connect(10, [&] {
        if (log.size() == 1) throw NException("Not now.");
    });
    event->Post(processor, {.value = 1});
    event->Post(processor, {.value = 2});
    EXPECT_EQ(MessageOf([&] { processor.ProcessQueue(); }), "Not now.");
    processor.ProcessQueue();
    EXPECT_THAT(log, ElementsAre(11, 12));
}

TEST_F(NEventTest, LetsHandlersRemoveAnybody) {
    std::unique_ptr<Listener> first, second, third, late;
    std::function<void()> action;
    first = Connect(10);
    second = Connect(20, [&] { std::exchange(action, [] {})(); });
    third = Connect(30);

    const auto delivered = [&](std::function<void()> newAction) {
        action = std::move(newAction);
        log.clear();
        event->Post(processor, {.value = 1});
        event->Post(processor, {.value = 2});
        processor.ProcessQueue();
        return log;
    };
    EXPECT_THAT(delivered([&] { late = Connect(40); }), ElementsAre(11, 21, 31, 12, 22, 32, 42));
    EXPECT_THAT(delivered([&] { first.reset(); }), ElementsAre(11, 21, 31, 41, 22, 32, 42));
    EXPECT_THAT(delivered([&] { third.reset(); }), ElementsAre(21, 41, 22, 42));
    EXPECT_THAT(delivered([&] { second.reset(); }), ElementsAre(21, 41, 42));
    second = Connect(50, [&] { std::thread([&] { event.reset(); }).join(); });
    late = Connect(60);
    EXPECT_THAT(delivered([] {}), ElementsAre(51));
}

TEST_F(NEventTest, BringsPostsOfManyThreadsCompleteAndInOrder) {
    constexpr int threadCount = 4, postCount = 5000;
    struct Counter : NEventTarget {
        void OnNumber(const Number& number) {
            const int thread = number.value / postCount;
            isInOrder = isInOrder && number.value % postCount == received[thread];
            ++received[thread];
        }
        bool isInOrder = true;
        int received[threadCount] = {};
    } counter;
    event->Connect<&Counter::OnNumber>(&counter);

    std::atomic<int> running = threadCount;
    std::vector<std::thread> threads;
    for (int thread = 0; thread < threadCount; ++thread) {
        threads.emplace_back([&, thread] {
            for (int post = 0; post < postCount; ++post) {
                event->Post(processor, {.value = thread * postCount + post});
            }
            --running;
        });
    }
    while (running > 0) processor.ProcessQueue();
    for (std::thread& thread : threads) thread.join();
    processor.ProcessQueue();
    EXPECT_TRUE(counter.isInOrder);
    EXPECT_THAT(counter.received, testing::Each(postCount));
}

TEST_F(NEventTest, MayGoOnAnotherThreadWhileItsPostsAreDelivered) {
    struct Bystander : NEventTarget {
        void OnNumber() {}
    } bystander;
    std::atomic<bool> isDone = false;
    std::thread poster([&] {
        for (int round = 0; round < 5000; ++round) {
            const auto shortLived = std::make_unique<NEvent<Number>>();
            shortLived->Connect<&Bystander::OnNumber>(&bystander);
            shortLived->Post(processor, {});
            std::this_thread::yield();
        }
        isDone = true;
    });
    while (!isDone) processor.ProcessQueue();
    poster.join();
}

TEST(NOnKeyboardShortcut, ReachesOnlyTheShortcutsThatMatch) {
    constexpr std::uint8_t leftButton = 1, control = 16, shift = 64;
    struct Window : NEventTarget {
        void OnShortcut(const NOnKeyboardShortcutParams& params) { values.push_back(params.value); }
        std::vector<int> values;
    } window;
    NOnKeyboardShortcut event;
    event.Connect<&Window::OnShortcut>(&window, {.key = 'S', .modifiers = control, .value = 1});
    event.Connect<&Window::OnShortcut>(
        &window, {.key = 'S', .modifiers = control, .allowsMoreModifiers = true, .value = 2});
    event.Connect<&Window::OnShortcut>(&window, {.key = 'S', .isPreview = true, .value = 3});

    NEventProcessor processor;
    const auto reached = [&](const NOnKeyboardShortcutParams& params) {
        window.values.clear();
        event.Post(processor, params);
        processor.ProcessQueue();
        return window.values;
    };
    EXPECT_THAT(reached({.key = 'S', .modifiers = control | leftButton}), ElementsAre(1, 2));
    EXPECT_THAT(reached({.key = 'S', .modifiers = control | shift}), ElementsAre(2));
    EXPECT_THAT(reached({.key = 'S', .isPreview = true}), ElementsAre(3));
    EXPECT_THAT(reached({.key = 'S'}), ElementsAre());

    EXPECT_FALSE(event.Post(processor, {.key = 'A', .modifiers = control}));
    EXPECT_TRUE(event.HasShortcut('S', control | shift));
    EXPECT_FALSE(event.HasShortcut('S', shift));
}
