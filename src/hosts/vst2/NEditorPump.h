#pragma once

#include <chrono>
#include <set>
#include <thread>

#include "core/NThread.h"

class NHostedEditor;

/**
 * Keeps open editors alive whose host has fallen silent: some hosts never send EditorIdle, others stop once
 * they have hidden their window. One thread does it for all editors.
 */
class NEditorPump final : private NThread {
public:
    /** It lives as long as the library. */
    static NEditorPump& Get();

    /** From the opening of an editor to its end. */
    void Add(const NHostedEditor& editor);
    void Remove(const NHostedEditor& editor);
    void HostIsIdle() { latestIdle_ = Clock::now(); }

    /** Whether the caller runs on this thread, which a host may not expect. */
    bool IsThisThread() const { return thread_ == std::this_thread::get_id(); }

private:
    using Clock = std::chrono::steady_clock;

    int Thread() override;
    std::uint32_t Work();

    std::set<const NHostedEditor*> editors_;  // under the GuiLock
    std::atomic<Clock::time_point> latestIdle_{};
    std::atomic<std::thread::id> thread_;
};
