#pragma once

#include "core/NCallback.h"
#include "core/NEventProcessor.h"

struct NOnNotifyParams {
    NEventProcessor* sender = nullptr;
    NObject* source = nullptr;
};

template <class Item> struct NOnItemParams {
    NEventProcessor* sender = nullptr;
    NObject* source = nullptr;
    Item item = {};
};

/**
 * Tells its handlers that something has happened: at once, or, from any thread, through an event processor.
 * Parameter records begin with `NEventProcessor* sender = nullptr`.
 *
 *     meter.OnLevel.Connect<&Display::ShowLevel>(&display);
 *     OnLevel.Fire({.levelDb = -6});  // calls display.ShowLevel
 *     OnLevel.Post({.levelDb = -6});  // has the GUI thread call it
 */
template <class P, class A = NHandlerNoAdditionals>
class NEvent : public NCallback<P, A>, public NEventTarget {
public:
    ~NEvent() override { ClearQueue(); }

    /**
     * Calls the handlers at once, or posts parameters that have a sender. Connected to another event, it
     * passes on what was fired and what was posted the way it came.
     */
    void Fire(const P& params) {
        if (params.sender) {
            Post(*params.sender, params);
        } else {
            this->Call(params);
        }
    }

    /** Has the GUI thread call the handlers. False when there are none. */
    bool Post(P params) { return Post(NLibraryEventProcessor(), std::move(params)); }

    /**
     * Has the processor's thread call the handlers. False when there are none. An event has one processor at
     * a time: what still waits in another one is dropped.
     */
    bool Post(NEventProcessor& processor, P params) {
        const NScopedGlobalLock guard;
        if (!this->HasHandler([&](const A& additional) { return additional.Matches(params); })) return false;
        if (!queue_.IsEmpty() && queue_.First().sender != &processor) ClearQueue();
        params.sender = &processor;
        queue_.Add(std::move(params));
        processor.events_.Add(this);
        if (const auto wake = processor.wake.load()) wake();
        return true;
    }

    void ClearQueue() override {
        const NScopedGlobalLock guard;
        if (!queue_.IsEmpty()) queue_.First().sender->events_.Remove(this);
        queue_.Clear();
    }

private:
    void DeliverOldest() override { this->CallHandlers(queue_.Take()); }

    NQueue<P> queue_;
};
