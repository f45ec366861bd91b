#pragma once

#include <chrono>
#include <functional>

/**
 * Waits for a server on behalf of one request, in short steps: the request ends as soon as its time is over
 * or its caller does not want it any more.
 *
 *     stream.wait.onWait = [&] { if (isCancelled) throw NException("Nobody waits for it any more."); };
 */
class NServerWait {
public:
    std::chrono::milliseconds limit{30'000};  // for the request as a whole

    /** Is called again and again. What it throws ends the request. */
    std::function<void()> onWait = [] {};

    /** Throws when the request has to end. */
    void Check() const;

    /** Waits until the function returns true. It may wait itself for so many milliseconds. */
    void Until(const std::function<bool(int mostMs)>& isReady) const;

    /** Waits until a socket is ready for one of poll's events, or has failed. */
    void ForSocket(int socket, short events) const;

private:
    const std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
