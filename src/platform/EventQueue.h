#pragma once

#include <list>
#include <memory>
#include <optional>

#include "core/NLock.h"
#include "platform/NWindowEvent.h"
#include "platform/WakeUp.h"

struct QueuedEvent {
    NWindowId window;
    NWindowEvent event;
};

/** Events on their way to the GUI thread, from any thread. */
class EventQueue {
public:
    /** Takes the place of the last event where only the newest one counts, as with moves of the mouse. */
    void Add(NWindowId window, NWindowEvent event);
    std::optional<QueuedEvent> Take();
    /** Removes all events to the window. */
    void Drop(NWindowId window);
    /** Removes the events of one kind to the window. */
    template <class Event> void Drop(NWindowId window) {
        DropIf([window](const QueuedEvent& queued) {
            return queued.window == window && std::holds_alternative<Event>(queued.event);
        });
    }
    void DropIf(const std::function<bool(const QueuedEvent&)>& isUnwanted);

    /** Has the GUI thread look for other things to do. */
    void Wake();
    /** The GUI thread looks now. */
    void EndWake();
    /** Whether nothing waits for the GUI thread. */
    bool IsIdle() const;

    /** What is told of events, and what wakes at the next timer. */
    void SetWakeUp(std::shared_ptr<WakeUp> wakeUp);
    /** Wakes when an event waits, else after so many milliseconds, if at all. */
    void WakeIn(std::optional<std::int64_t> milliseconds);

private:
    void Ring();

    mutable NLock lock_;
    std::list<QueuedEvent> events_;
    bool isWoken_ = false;
    std::shared_ptr<WakeUp> wakeUp_;
};
