#pragma once

#include <algorithm>
#include <functional>
#include <type_traits>
#include <vector>

#include "core/NEventBase.h"
#include "core/NEventTarget.h"
#include "core/NLibraryLock.h"

/** For events whose handlers all get every notification as it was sent. */
struct NHandlerNoAdditionals {
    template <class P> static bool Matches(const P&) { return true; }
    template <class P> static const P& Complete(const P& params) { return params; }
};

/**
 * Calls its handlers at once, in the order of their connection. A handler may connect and disconnect others,
 * and destroy any target, its own included, or the callback itself.
 */
template <class P, class A = NHandlerNoAdditionals> class NCallback : public NEventBase {
public:
    ~NCallback() override {
        const NScopedGlobalLock guard;
        EndDeliveries();
        for (const Handler& handler : handlers_) Unlink(*handler.target);
    }

    /** Calls a member function of the target from now on, which takes the parameters or nothing. */
    template <auto Function, class Target> void Connect(Target* target, const A& additional = {}) {
        const auto call = [target](const P& params) {
            if constexpr (std::is_invocable_v<decltype(Function), Target&, const P&>) {
                std::invoke(Function, *target, params);
            } else {
                std::invoke(Function, *target);
            }
        };
        Connect(*target, call, additional);
    }
    /** Calls a function, which takes the parameters or nothing, for as long as the target lives. */
    template <class Function>
    void Connect(NEventTarget& target, Function function, const A& additional = {}) {
        const NScopedGlobalLock guard;
        Link(target);
        handlers_.push_back({additional, &target, [function = std::move(function)](const P& params) {
                                 if constexpr (std::is_invocable_v<const Function&, const P&>) {
                                     function(params);
                                 } else {
                                     function();
                                 }
                             }});
    }

    void DisconnectTarget(NEventTarget& target) override {
        const NScopedGlobalLock guard;
        for (std::size_t index = handlers_.size(); index-- > 0;) {
            if (handlers_[index].target != &target) continue;
            handlers_.erase(handlers_.begin() + static_cast<std::ptrdiff_t>(index));
            HandlerRemoved(index);
        }
        Unlink(target);
    }

    void Call(const P& params) {
        const NScopedGlobalLock guard;
        CallHandlers(params);
    }

protected:
    /** To be called under the library lock, held once: it is released while each handler runs. */
    void CallHandlers(const P& params) {
        Delivery delivery(*this, handlers_.size());
        while (delivery.HasNext()) {
            const Handler handler = handlers_[delivery.Next()];
            if (!handler.additional.Matches(params)) continue;
            const NScopedGlobalUnlock letGo;
            handler.call(handler.additional.Complete(params));
        }
    }

    /**
     * Whether a condition holds for what any handler was connected with. To be called under the library
     * lock.
     */
    template <class Condition> bool HasHandler(Condition condition) const {
        return std::ranges::any_of(handlers_, condition, &Handler::additional);
    }

private:
    struct Handler {
        [[no_unique_address]] A additional;
        NEventTarget* target;
        std::function<void(const P& params)> call;
    };

    std::vector<Handler> handlers_;
};
