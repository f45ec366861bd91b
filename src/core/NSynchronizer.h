#pragma once

#include <chrono>
#include <cstdint>

/** A lock or a semaphore. Modules pass these objects to each other, so the two functions keep this order. */
class NSynchronizer {
public:
    static constexpr std::uint32_t noLimit = 0xFFFFFFFF;

    /** 0 once the caller holds it, anything else when the time ran out. */
    virtual int Acquire(std::uint32_t timeoutMs = noLimit) = 0;
    virtual void Release() = 0;

    /** When so many milliseconds are over. */
    static std::chrono::steady_clock::time_point Deadline(std::uint32_t timeoutMs) {
        using std::chrono::steady_clock;
        if (timeoutMs == noLimit) return steady_clock::time_point::max();
        return steady_clock::now() + std::chrono::milliseconds(timeoutMs);
    }

protected:
    ~NSynchronizer() = default;
};
