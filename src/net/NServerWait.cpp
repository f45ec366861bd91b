#include "net/NServerWait.h"

#include <poll.h>

#include "core/NException.h"
#include "core/NTranslate.h"

void NServerWait::Check() const {
    onWait();
    if (std::chrono::steady_clock::now() - start_ > limit)
        throw NException(NTranslate("The server has not answered in time."), 512);
}

void NServerWait::Until(const std::function<bool(int mostMs)>& isReady) const {
    constexpr int stepMs = 50;
    do {
        Check();
    } while (!isReady(stepMs));
}

void NServerWait::ForSocket(int socket, short events) const {
    Until([&](int mostMs) {
        pollfd state = {.fd = socket, .events = events, .revents = 0};
        return poll(&state, 1, mostMs) > 0;
    });
}
