#pragma once

#include <cstddef>

class NEventTarget;

/** The side of an event that its targets and the event processor see. They use it under the library lock. */
class NEventBase {
public:
    NEventBase() = default;
    virtual ~NEventBase() = default;

    NEventBase(const NEventBase&) = delete;
    NEventBase& operator=(const NEventBase&) = delete;

    bool comesLast = false;  // what is posted waits until nothing else does

    virtual void DisconnectTarget(NEventTarget& target) = 0;

    /** Drops what is posted and not delivered yet. */
    virtual void ClearQueue() {}

protected:
    /** How far a thread has come that calls the handlers, which may remove each other and the event. */
    class Delivery {
    public:
        Delivery(NEventBase& event, std::size_t handlerCount);
        ~Delivery();

        bool HasNext() const { return next_ < end_; }
        std::size_t Next() { return next_++; }

    private:
        friend class NEventBase;

        NEventBase* event_;  // null once it is gone
        Delivery* outer_;
        std::size_t next_ = 0;
        std::size_t end_;
    };

    void Link(NEventTarget& target);
    void Unlink(NEventTarget& target);
    void HandlerRemoved(std::size_t index);
    void EndDeliveries();

private:
    friend class NEventProcessor;

    /** Calls the handlers for the oldest notification. Releases the library lock while they run. */
    virtual void DeliverOldest() {}

    Delivery* deliveries_ = nullptr;
};
