#include "platform/WakeUp.h"

#include <poll.h>
#include <sys/epoll.h>
#include <sys/timerfd.h>
#include <unistd.h>

WakeUp::WakeUp()
    : descriptor_(epoll_create1(EPOLL_CLOEXEC)),
      timer_(timerfd_create(CLOCK_MONOTONIC, TFD_NONBLOCK | TFD_CLOEXEC)) {
    Watch(timer_);
}

WakeUp::~WakeUp() {
    close(timer_);
    close(descriptor_);
}

void WakeUp::Watch(int descriptor) {
    epoll_event event = {.events = EPOLLIN, .data = {.fd = descriptor}};
    epoll_ctl(descriptor_, EPOLL_CTL_ADD, descriptor, &event);
}

void WakeUp::RingIn(std::optional<std::int64_t> milliseconds) {
    itimerspec time = {};
    if (milliseconds) {
        time.it_value.tv_sec = *milliseconds / 1000;
        time.it_value.tv_nsec = *milliseconds % 1000 * 1'000'000 + 1;  // 0 would mean never
    }
    timerfd_settime(timer_, 0, &time, nullptr);
}

void WakeUp::Wait() const {
    pollfd request = {.fd = descriptor_, .events = POLLIN, .revents = 0};
    poll(&request, 1, -1);
}
