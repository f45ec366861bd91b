#pragma once

#include <cstdint>

/** What code can wait for. Modules hand such objects to each other, so the two functions keep this order. */
class NSynchronizer {
public:
    static constexpr std::uint32_t noLimit = 0xFFFFFFFF;

    /** 0 once the caller holds it, anything else when the time ran out. */
    virtual int Acquire(std::uint32_t timeoutMs = noLimit) = 0;
    virtual void Release() = 0;

protected:
    ~NSynchronizer() = default;
};
