#pragma once

#include <atomic>

#include "core/NEvent.h"
#include "net/NPresetExchange.h"

/**
 * Exchanges presets with other users while the GUI goes on. An exchange that is destroyed changes nothing any
 * more, and nobody waits for its server.
 */
class NBackgroundExchange {
public:
    explicit NBackgroundExchange(NPresetExchange exchange);
    ~NBackgroundExchange() { state_->isCancelled = true; }

    NBackgroundExchange(const NBackgroundExchange&) = delete;
    NBackgroundExchange& operator=(const NBackgroundExchange&) = delete;

    static constexpr int stepCount = 5;
    int GetStep() const { return state_->step; }
    /** After the last step: how many presets were new. Throws when the exchange has failed. */
    int GetNewPresetCount() const;

    /** Is posted after the last step. */
    NEvent<NOnNotifyParams>& OnEnd() const { return state_->onEnd; }

private:
    /** What the thread keeps until it ends. */
    struct State {
        explicit State(NPresetExchange wanted) : exchange(std::move(wanted)) {}
        void Run();

        NPresetExchange exchange;
        std::atomic<bool> isCancelled = false;
        std::atomic<int> step = 0;
        int newPresetCount = 0;
        NString problem;
        NEvent<NOnNotifyParams> onEnd;
    };
    class Task;

    std::shared_ptr<State> state_;
};
