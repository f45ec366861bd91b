#pragma once

#include <xmmintrin.h>

/** Numbers below the smallest normal one. Processors are slow with them, and sound does without. */
enum class NSubnormals { Kept, Zero };

/**
 * While one lives, its thread rounds to nearest and treats subnormal numbers as told, whatever the host has
 * set. Where they are zero, as for sound, a division by zero does not end a host that traps them. Only
 * arithmetic on memory that is read and written in between is sure to be covered: the compiler may move the
 * rest.
 */
class NFloatEnvironment {
public:
    [[nodiscard]] explicit NFloatEnvironment(NSubnormals subnormals = NSubnormals::Kept)
        : own_((callers_ & ~modes) | (subnormals == NSubnormals::Zero ? sound : 0)) {
        if (own_ != callers_) _mm_setcsr(own_);
        KeepArithmeticInside();
    }
    ~NFloatEnvironment() {
        KeepArithmeticInside();
        if (own_ != callers_) _mm_setcsr(callers_);
    }

    NFloatEnvironment(const NFloatEnvironment&) = delete;
    NFloatEnvironment& operator=(const NFloatEnvironment&) = delete;

private:
    static constexpr unsigned flushToZero = 0x8000, roundingMode = 0x6000, denormalsAreZero = 0x0040;
    static constexpr unsigned modes = flushToZero | roundingMode | denormalsAreZero;
    static constexpr unsigned noTraps = 0x1F80, sound = flushToZero | denormalsAreZero | noTraps;

    static void KeepArithmeticInside() { asm volatile("" : : : "memory"); }

    const unsigned callers_ = _mm_getcsr();
    const unsigned own_;
};
