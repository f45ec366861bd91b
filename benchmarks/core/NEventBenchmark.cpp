#include <deque>
#include <functional>
#include <mutex>

#include "benchmarks/Comparison.h"
#include "core/NEvent.h"

struct Counter : NEventTarget {
    void OnNotify(const NOnNotifyParams&) { ++count; }
    int count = 0;
};

static BenchmarkGroup events([] {
    constexpr int size = 100;
    Counter counter;
    NEventProcessor processor;
    NEvent<NOnNotifyParams> event;
    event.Connect<&Counter::OnNotify>(&counter);

    std::mutex mutex;
    std::deque<std::function<void()>> queue;
    Compare(
        "post and deliver events", size, "std::deque of functions",
        [&] {
            for (int index = 0; index < size; ++index) event.Post(processor, {.source = &counter});
            processor.ProcessQueue();
        },
        [&] {
            for (int index = 0; index < size; ++index) {
                const std::lock_guard guard(mutex);
                queue.push_back(
                    [&counter, params = NOnNotifyParams{.source = &counter}] { counter.OnNotify(params); });
            }
            for (;;) {
                std::unique_lock guard(mutex);
                if (queue.empty()) break;
                const std::function<void()> next = std::move(queue.front());
                queue.pop_front();
                guard.unlock();
                next();
            }
        });
    Use(counter.count);
});
