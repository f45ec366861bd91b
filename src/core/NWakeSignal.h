#pragma once

#include <cerrno>
#include <semaphore.h>

#include "core/NSynchronizer.h"

/** Counts signals as NSemaphore does, but who gives one never waits: so the audio thread can wake others. */
class NWakeSignal {
public:
    NWakeSignal() { sem_init(&signals_, 0, 0); }

    NWakeSignal(const NWakeSignal&) = delete;
    NWakeSignal& operator=(const NWakeSignal&) = delete;

    void Give() { sem_post(&signals_); }

    /** False when none came in time. */
    bool Take(std::uint32_t timeoutMs) {
        const auto time = NSynchronizer::Deadline(timeoutMs).time_since_epoch();
        const auto seconds = std::chrono::floor<std::chrono::seconds>(time);
        const timespec deadline{seconds.count(), std::chrono::nanoseconds(time - seconds).count()};
        while (sem_clockwait(&signals_, CLOCK_MONOTONIC, &deadline) != 0)
            if (errno != EINTR) return false;
        return true;
    }

private:
    sem_t signals_;
};
