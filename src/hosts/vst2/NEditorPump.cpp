#include "hosts/vst2/NEditorPump.h"

#include "core/NUndying.h"
#include "platform/HostView.h"

NEditorPump& NEditorPump::Get() {
    static NUndying<NEditorPump> pump;
    return pump.value;
}

void NEditorPump::Add(const NHostedEditor& editor) {
    HostIsIdle();
    {
        const GuiLock guard;
        editors_.insert(&editor);
    }
    Start();
    Wake();
}

/** Does not wait for the thread: the host may do this inside a call from there. */
void NEditorPump::Remove(const NHostedEditor& editor) {
    const GuiLock guard;
    editors_.erase(&editor);
}

int NEditorPump::Thread() {
    thread_ = std::this_thread::get_id();
    while (!StopRequested()) Sleep(Work());
    thread_ = std::thread::id();
    return 0;
}

/** Returns after how many milliseconds to call it again. */
std::uint32_t NEditorPump::Work() {
    constexpr int patienceMs = 500, intervalMs = 20;
    const GuiLock guard;
    if (editors_.empty()) return NSynchronizer::noLimit;
    if (Clock::now() - latestIdle_.load() < std::chrono::milliseconds(patienceMs)) return patienceMs;
    Pump();
    return intervalMs;
}
