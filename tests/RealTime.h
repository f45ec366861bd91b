#pragma once

#include <functional>

/** What code did that the audio thread must not do, since it can take any time. */
struct RealTimeFaults {
    int allocations = 0;  // and releases
    int waits = 0;        // for locks that others held

    friend bool operator==(const RealTimeFaults&, const RealTimeFaults&) = default;
};

/** Runs code on a thread of its own. Finds nothing under sanitizers, which allocate for themselves. */
RealTimeFaults FindRealTimeFaults(const std::function<void()>& code);
