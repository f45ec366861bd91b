#pragma once

#include <cstddef>

#if defined(__SANITIZE_ADDRESS__)
#include <sanitizer/asan_interface.h>
#include <sanitizer/common_interface_defs.h>
#elif defined(__SANITIZE_THREAD__)
#include <sanitizer/tsan_interface.h>
#endif

/** Follows a stack for the sanitizer that the program is built with, if there is one. */
class FiberSanitizer {
public:
    /** For the stack that a thread brings along. */
    FiberSanitizer() = default;

#if defined(__SANITIZE_ADDRESS__)
    FiberSanitizer(const void* bottom, std::size_t size) : bottom_(bottom), size_(size) {
        __asan_unpoison_memory_region(bottom, size);  // the fiber that had it before was left in its middle
    }
    void WillNotComeBack() { comesBack_ = false; }
    void Leave(const FiberSanitizer& next) {
        __sanitizer_start_switch_fiber(comesBack_ ? &frames_ : nullptr, next.bottom_, next.size_);
    }
    void Arrive(FiberSanitizer& previous) {
        __sanitizer_finish_switch_fiber(frames_, &previous.bottom_, &previous.size_);
    }

private:
    const void* bottom_ = nullptr;
    std::size_t size_ = 0;
    void* frames_ = nullptr;
    bool comesBack_ = true;

#elif defined(__SANITIZE_THREAD__)
    FiberSanitizer(const void*, std::size_t) : fiber_(__tsan_create_fiber(0)), isOurs_(true) {}
    ~FiberSanitizer() {
        if (isOurs_) __tsan_destroy_fiber(fiber_);
    }
    void WillNotComeBack() {}
    void Leave(const FiberSanitizer& next) {
        if (!isOurs_) fiber_ = __tsan_get_current_fiber();
        __tsan_switch_to_fiber(next.fiber_, 0);
    }
    void Arrive(const FiberSanitizer&) {}

private:
    void* fiber_ = nullptr;
    bool isOurs_ = false;

#else
    FiberSanitizer(const void*, std::size_t) {}
    void WillNotComeBack() {}
    void Leave(const FiberSanitizer&) {}
    void Arrive(const FiberSanitizer&) {}
#endif
};
