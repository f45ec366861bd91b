#pragma once

#include <atomic>
#include <memory>
#include <mutex>
#include <optional>
#include <pthread.h>

#include "core/NEnumNames.h"
#include "core/NEvent.h"
#include "core/NSemaphore.h"
#include "core/NWakeSignal.h"

class NThread;

struct NOnThreadNotifyParams {
    NEventProcessor* sender = nullptr;
    NThread* thread = nullptr;
};

/**
 * A thread whose body runs until it is done or asked to stop. Each derived destructor begins with Stop(),
 * before any member goes that the body uses.
 *
 *     int Thread() override {
 *         for (; !StopRequested(); Sleep(20)) Measure();
 *         return 0;
 *     }
 */
class NThread : public NObject {
public:
    enum class Priority { Idle, Lowest, Low, Normal, High, Highest, Critical };
    static constexpr int noExitCode = -2;

    ~NThread() override { Stop(); }

    /**
     * Does nothing while the body runs. One that was asked to stop is waited for, then started afresh.
     * Priorities above normal need rights, without which it throws.
     */
    void Start(Priority priority = Priority::Normal);

    /** Asks the body to end, wakes it and waits for it. Not for the body itself. */
    void Stop();
    void RequestStop();

    /**
     * Ends the sleep of the body, or its next one. Never waits, so the audio thread may do it. For a body
     * that waits for something else, a derived class ends that.
     */
    virtual void Wake() { wakeSignal_.Give(); }

    /** False when the time ran out. */
    bool WaitFor(std::uint32_t timeoutMs = NSynchronizer::noLimit);

    /** Stops every thread that is at work, whoever it belongs to. */
    static void StopAll();

    /** Stops every thread, and none starts any more: for a library that is about to go. */
    static void EndAll();

    /** What the body returned, once it has. */
    int ExitCode() const { return exitCode_; }

    /** Is posted to the completion processor, where there is one, when the body has ended. */
    NEvent<NOnThreadNotifyParams> OnThreadNotify;
    NEventProcessor* completionProcessor = nullptr;

protected:
    virtual int Thread() { return 0; }
    virtual void OnThreadFinished() {}

    bool StopRequested() const { return isStopRequested_; }
    void Sleep(std::uint32_t timeoutMs);

    bool staysAwake = false;  // one Wake ends all sleeps from then on

private:
    static constexpr pid_t noProcess = 0;

    struct Launch;

    static void* Main(void* launch);
    void Run();
    bool AddToStarted();
    void RemoveFromStarted();

    std::recursive_mutex startStopMutex_;
    std::optional<pthread_t> thread_;         // until it is joined
    std::atomic<pid_t> process_ = noProcess;  // that the thread belongs to
    std::atomic<bool> isStopRequested_ = false;
    std::atomic<int> exitCode_ = noExitCode;
    NWakeSignal wakeSignal_;
    NSemaphore endSignal_;  // stays until the next start
    NThread* nextStarted_ = nullptr;
};

template <>
inline constexpr const char* NEnumNames<NThread::Priority>[] = {"Idle", "Lowest",  "Low",     "Normal",
                                                                "High", "Highest", "Critical"};

/**
 * Starts a thread that nobody waits for. It is deleted with the next such start after its end, and stopped
 * when the library is closed.
 */
void NStartLooseThread(std::unique_ptr<NThread> thread);

void NSleep(std::uint32_t timeMs);
