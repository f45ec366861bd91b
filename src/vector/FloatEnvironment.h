#pragma once

#include <xmmintrin.h>

/**
 * While one lives, its thread rounds to nearest and keeps subnormal numbers, whatever the host has set. Only
 * arithmetic on memory that is read and written in between is sure to be covered: the compiler may move the
 * rest.
 */
class NFloatEnvironment {
public:
    [[nodiscard]] NFloatEnvironment() {
        if (IsChanged()) _mm_setcsr(callers_ & ~changes);
        KeepArithmeticInside();
    }
    ~NFloatEnvironment() {
        KeepArithmeticInside();
        if (IsChanged()) _mm_setcsr(callers_);
    }

    NFloatEnvironment(const NFloatEnvironment&) = delete;
    NFloatEnvironment& operator=(const NFloatEnvironment&) = delete;

private:
    static constexpr unsigned flushToZero = 0x8000, roundingMode = 0x6000, denormalsAreZero = 0x0040;
    static constexpr unsigned changes = flushToZero | roundingMode | denormalsAreZero;

    bool IsChanged() const { return callers_ & changes; }
    static void KeepArithmeticInside() { asm volatile("" : : : "memory"); }

    const unsigned callers_ = _mm_getcsr();
};
