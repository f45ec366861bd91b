#pragma once

#include <cstddef>

class NEventTarget;

/** What an event is to its targets and to the event processor. All of this happens under the library lock. */
class NEventBase {
public:
    NEventBase() = default;
    virtual ~NEventBase() = default;

    NEventBase(const NEventBase&) = delete;
    NEventBase& operator=(const NEventBase&) = delete;

    virtual void DisconnectTarget(NEventTarget& target) = 0;

    /** Drops what is posted and not delivered yet. */
    virtual void ClearQueue() {}

protected:
    /** Where a thread stands that calls the handlers. They may remove each other, and the event. */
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

    /** Lets go of the library lock while handlers run. */
    virtual void DeliverOldest() {}

    Delivery* deliveries_ = nullptr;
};
