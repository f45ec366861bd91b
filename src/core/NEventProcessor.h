#pragma once

#include <atomic>

#include "core/NObject.h"
#include "core/NQueue.h"

class NEventBase;

/** A queue of notifications, which any thread may post and one thread delivers. */
class NEventProcessor : public NObject {
public:
    ~NEventProcessor() override { Clear(); }

    /**
     * Calls the handlers of all that was posted, in the order of posting, and of what is posted meanwhile.
     * What a handler throws passes out; the rest waits for the next time.
     */
    void ProcessQueue();

    /** Drops all that was posted, and gives the memory back. */
    void Clear();

    /** Wakes the thread that delivers. Is called after each post, by whoever posts. */
    std::atomic<void (*)()> wake = nullptr;

private:
    template <class P, class A> friend class NEvent;

    NQueue<NEventBase*> events_;  // an event for each notification that waits in its queue
};

/** The queue that the GUI thread processes. All other threads reach the GUI through it. */
NEventProcessor& NLibraryEventProcessor();
