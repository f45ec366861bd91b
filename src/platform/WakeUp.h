#pragma once

#include <cstdint>
#include <optional>

/** A file descriptor that is readable from a set time on, and while one of those is that it watches. */
class WakeUp {
public:
    WakeUp();
    ~WakeUp();

    WakeUp(const WakeUp&) = delete;
    WakeUp& operator=(const WakeUp&) = delete;

    int Descriptor() const { return descriptor_; }
    void Watch(int descriptor);
    /** Forgets the time that was set before; without a new one for good. */
    void RingIn(std::optional<std::int64_t> milliseconds);
    /** Waits until it is readable. */
    void Wait() const;

private:
    const int descriptor_;
    const int timer_;
};
