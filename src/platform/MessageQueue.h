#pragma once

#include <list>
#include <memory>
#include <optional>

#include "core/NLock.h"
#include "platform/Messages.h"
#include "platform/WakeUp.h"

/** Messages on their way to the GUI thread, from any thread. */
class MessageQueue {
public:
    /** Takes the place of the last message where only the newest one counts, as with moves of the mouse. */
    void Add(const MSG& message);
    std::optional<MSG> Take();
    bool IsEmpty() const;
    /** Without a kind, all messages to the window. */
    void Drop(HWND window, std::optional<UINT> message = {});

    /** What is told of messages, and what wakes at the next timer. */
    void SetWakeUp(std::shared_ptr<WakeUp> wakeUp);
    /** Wakes when a message waits, else after so many milliseconds, if at all. */
    void WakeIn(std::optional<std::int64_t> milliseconds);

private:
    mutable NLock lock_;
    std::list<MSG> messages_;
    std::shared_ptr<WakeUp> wakeUp_;
};
