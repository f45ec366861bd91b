#include "core/NThread.h"

#include <future>
#include <pthread.h>
#include <sys/resource.h>
#include <thread>
#include <unistd.h>

#include "core/NTranslate.h"

/**
 * Sets the calling thread's priority, from that of the thread that started it. False when a higher one is not
 * allowed. Where no program may choose, as in some sandboxes, a lower one is not worth a failure.
 */
static bool SetOwnPriority(NThread::Priority priority) {
    constexpr int niceness[] = {19, 10, 5, 0, -5, -10, -20};
    const sched_param none = {};
    pthread_setschedparam(pthread_self(), SCHED_OTHER, &none);  // never that of the host's audio thread
    const int inherited = getpriority(PRIO_PROCESS, 0);
    const bool isSet = setpriority(PRIO_PROCESS, 0, inherited + niceness[static_cast<int>(priority)]) == 0;
    return isSet || priority <= NThread::Priority::Normal;
}

// All threads that are not joined yet. Needs no destructor, since a host may delete what owns a thread after
// our static objects are gone.
static constinit std::mutex startedMutex;
static constinit NThread* firstStarted = nullptr;
static constinit bool mayStart = true;

/**
 * With a smaller stack than usual: hosts that work with JACK lock all memory, and 8 MB more would be taken
 * for each instance of a plug-in.
 */
static std::optional<pthread_t> CreateThread(void* (*main)(void*), void* argument) {
    constexpr std::size_t stackSize = 1 << 20;
    pthread_attr_t attributes;
    pthread_attr_init(&attributes);
    pthread_attr_setstacksize(&attributes, stackSize);
    pthread_t thread;
    const bool isCreated = pthread_create(&thread, &attributes, main, argument) == 0;
    pthread_attr_destroy(&attributes);
    return isCreated ? std::optional(thread) : std::nullopt;
}

/** What the new thread is told. It belongs to that thread. */
struct NThread::Launch {
    Launch(NThread& object, Priority wanted) : thread(object), priority(wanted) {}

    NThread& thread;
    const Priority priority;
    std::promise<bool> hasPriority;
};

void* NThread::Main(void* argument) {
    const std::unique_ptr<Launch> launch(static_cast<Launch*>(argument));
    const bool isReady = SetOwnPriority(launch->priority);
    launch->hasPriority.set_value(isReady);
    if (isReady) launch->thread.Run();
    launch->thread.endSignal_.Release();
    return nullptr;
}

void NThread::Start(Priority priority) {
    const std::lock_guard guard(startStopMutex_);
    if (!isStopRequested_ && !WaitFor(0)) return;
    WaitFor();                             // for the end that it was asked for
    while (wakeSignal_.Take(0)) continue;  // was meant for the last run
    isStopRequested_ = false;
    exitCode_ = noExitCode;
    endSignal_.Acquire(0);
    auto launch = std::make_unique<Launch>(*this, priority);
    std::future<bool> hasPriority = launch->hasPriority.get_future();
    if (!AddToStarted()) return;

    thread_ = CreateThread(Main, launch.get());
    if (!thread_) {
        RemoveFromStarted();
        endSignal_.Release();
        throw NException(NTranslate("Could not create system thread."));
    }
    launch.release();
    if (hasPriority.get()) return;
    WaitFor();
    throw NException(NTranslate("Could not set thread priority."));
}

void NThread::Stop() {
    RequestStop();  // whoever stops it already keeps the mutex until it has ended
    const std::lock_guard guard(startStopMutex_);
    RequestStop();  // in case it has started meanwhile
    WaitFor();
}

void NThread::RequestStop() {
    isStopRequested_ = true;
    Wake();
}

bool NThread::WaitFor(std::uint32_t timeoutMs) {
    if (process_ == getpid() && !endSignal_.Await(timeoutMs)) return false;
    const std::lock_guard guard(startStopMutex_);
    if (!thread_) return true;
    if (process_ == getpid()) {
        if (!endSignal_.Await(0)) return true;  // somebody has started it again meanwhile
        pthread_join(*thread_, nullptr);
    } else {  // a forked process has none of the threads, not even those that sleep
        new (&wakeSignal_) NWakeSignal;
        new (&endSignal_) NSemaphore;
    }
    thread_.reset();
    RemoveFromStarted();
    return true;
}

void NThread::StopAll() {
    for (std::unique_lock list(startedMutex); firstStarted; list.lock()) {
        NThread& thread = *firstStarted;
        thread.RequestStop();
        // Another thread that holds the mutex is stopping this one, and may delete it once it is off the
        // list.
        const std::unique_lock hold(thread.startStopMutex_, std::try_to_lock);
        list.unlock();
        if (hold) {
            thread.WaitFor();
        } else {
            NSleep(1);
        }
    }
}

void NThread::EndAll() {
    {
        const std::lock_guard list(startedMutex);
        mayStart = false;
    }
    StopAll();
}

bool NThread::AddToStarted() {
    const std::lock_guard list(startedMutex);
    if (!mayStart) return false;
    process_ = getpid();
    nextStarted_ = std::exchange(firstStarted, this);
    return true;
}

void NThread::RemoveFromStarted() {
    const std::lock_guard list(startedMutex);
    NThread** link = &firstStarted;
    while (*link != this) link = &(*link)->nextStarted_;
    *link = nextStarted_;
    process_ = noProcess;
}

void NThread::Sleep(std::uint32_t timeoutMs) {
    const bool isWoken = wakeSignal_.Take(timeoutMs);
    if (isWoken && staysAwake) Wake();
}

void NThread::Run() {
    if (StopRequested()) return;
    NGuard([&] { exitCode_ = Thread(); });
    NGuard([&] {
        OnThreadFinished();
        if (completionProcessor) OnThreadNotify.Post(*completionProcessor, {.thread = this});
    });
}

// Both outlive the threads, since a host may use its instances until the process has ended.
static constinit std::mutex looseMutex;
static constinit bool hasLooseThreads = true;

struct LooseThreads {
    ~LooseThreads() {
        const std::lock_guard guard(looseMutex);
        hasLooseThreads = false;
    }

    std::vector<std::unique_ptr<NThread>> threads;
};

void NStartLooseThread(std::unique_ptr<NThread> thread) {
    static LooseThreads loose;
    const std::lock_guard guard(looseMutex);
    if (!hasLooseThreads) return;
    std::erase_if(loose.threads, [](const auto& started) { return started->WaitFor(0); });
    loose.threads.push_back(std::move(thread));
    loose.threads.back()->Start();
}

void NSleep(std::uint32_t timeMs) { std::this_thread::sleep_for(std::chrono::milliseconds(timeMs)); }
