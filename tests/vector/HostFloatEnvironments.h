#pragma once

#include <xmmintrin.h>

/** What hosts set for their audio threads, and worse: the bits of the SSE control register. */
inline constexpr unsigned hostFloatEnvironments[] = {
    0x8000,  // flush to zero
    0x0040,  // denormals are zero
    0x8040,
    0x6000,  // round toward zero
    0xE040,
};

/** Sets such bits for the life of a test. */
class ScopedHostFloats {
public:
    explicit ScopedHostFloats(unsigned bits) { _mm_setcsr(before_ | bits); }
    ~ScopedHostFloats() { _mm_setcsr(before_); }

    ScopedHostFloats(const ScopedHostFloats&) = delete;
    ScopedHostFloats& operator=(const ScopedHostFloats&) = delete;

private:
    const unsigned before_ = _mm_getcsr();
};
