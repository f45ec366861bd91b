#pragma once

#include <functional>
#include <memory>

#include "core/NEvent.h"

/**
 * Does what takes long, such as talking to a server, while the GUI goes on. One that is destroyed ends at its
 * next check, and nobody waits for that: the work owns all that it uses.
 *
 *     const auto answer = std::make_shared<NString>();
 *     NBackgroundTask task([=](const NBackgroundTask::Progress& progress) {
 *         NHTTPStream reply;
 *         reply.wait.onWait = progress.check;
 *         ...
 *     });
 */
class NBackgroundTask {
public:
    /** What the work calls on its way. Both throw when nobody wants it any more. */
    struct Progress {
        std::function<void()> check;
        std::function<void(int step)> setStep;
    };
    using Work = std::function<void(const Progress& progress)>;

    explicit NBackgroundTask(Work work);
    ~NBackgroundTask();
    NBackgroundTask(const NBackgroundTask&) = delete;

    int GetStep() const;
    bool HasEnded() const;
    /** After the end: throws what the work has thrown. */
    void CheckSuccess() const;

    /** Is posted with each step, and at the end. */
    NEvent<NOnNotifyParams>& OnProgress() const;

private:
    struct State;
    class Worker;

    const std::shared_ptr<State> state_;
};
