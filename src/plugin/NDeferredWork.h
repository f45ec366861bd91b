#pragma once

#include <functional>

#include "core/NThread.h"

/** Does soon what the audio thread asks for and must not do itself, every 100 ms at most. */
class NDeferredWork final : private NThread {
public:
    explicit NDeferredWork(std::function<void()> work) : work_(std::move(work)) {}
    ~NDeferredWork() override { Stop(); }

    void Start() { NThread::Start(Priority::Low); }
    /** Waits for the work, which may wait for a lock of the caller: not to be called under one. */
    using NThread::Stop;

    /** Neither waits nor allocates. */
    void Request();

private:
    int Thread() override;

    std::function<void()> work_;
    std::atomic<bool> isRequested_ = false;
    std::atomic<bool> isAsleep_ = false;
};
