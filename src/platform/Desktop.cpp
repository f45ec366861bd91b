#include "platform/Desktop.h"

#include <algorithm>

#include "core/NEventProcessor.h"
#include "core/NUndying.h"
#include "platform/Handlers.h"
#include "platform/MemoryScreen.h"
#include "platform/XcbScreen.h"

Desktop& Desktop::Get() {
    static NUndying<Desktop> desktop;
    return desktop.value;
}

Screen& Desktop::GetScreen() {
    if (!screen_) SetScreen(XcbScreen::Open());
    if (screen_) return *screen_;
    SetScreen(std::make_unique<MemoryScreen>());  // nobody sees anything, but all works
    isMakeshift_ = true;
    return *screen_;
}

void Desktop::ReplaceLostScreen() {
    if (screen_ && screen_->IsLost()) ReplaceScreen();
}

void Desktop::LookForScreen() {
    if (isMakeshift_) ReplaceScreen();
    ReplaceLostScreen();
}

void Desktop::ReplaceScreen() {
    for (const auto& [handle, window] : windows_)
        if (!Find(window.owner)) HostHidden(handle);
    SetScreen(nullptr);  // before the next one, which may get the same numbers from the server
    for (auto& [handle, window] : windows_) {
        window.host = 0;
        window.isVisible = false;
        GetScreen().Create(window);
    }
}

void Desktop::SetScreen(std::unique_ptr<Screen> screen) {
    screen_ = std::move(screen);
    isMakeshift_ = false;
    ++screenNumber_;
    lastPress_ = {};
    lastKeyPress_ = {};
    events.SetWakeUp(screen_ ? GetWakeUp() : nullptr);
    NLibraryEventProcessor().wake = screen_ ? &WakeGuiThread : nullptr;
    if (screen_ && screen_->Descriptor() >= 0) GetWakeUp()->Watch(screen_->Descriptor());
}

void Desktop::Close() {
    SetScreen(nullptr);
    wakeUp_.reset();
    timers_.shrink_to_fit();
}

std::shared_ptr<WakeUp> Desktop::GetWakeUp() {
    std::shared_ptr<WakeUp> wakeUp = wakeUp_.lock();
    if (!wakeUp) wakeUp_ = wakeUp = std::make_shared<WakeUp>();
    return wakeUp;
}

/** Counts by itself, since a handler on its own stack looks like another thread to the thread sanitizer. */
void Desktop::Lock(int times) {
    if (times == 0) return;
    if (lockOwner_ != std::this_thread::get_id()) {
        lock_.lock();
        lockOwner_ = std::this_thread::get_id();
    }
    lockCount_ += times;
}

void Desktop::Unlock(int times) {
    if (times == 0) return;
    if (lockCount_ == times) PrepareToSleep();
    lockCount_ -= times;
    if (lockCount_ > 0) return;
    lockOwner_ = std::thread::id();
    lock_.unlock();
}

void Desktop::RunUnlocked(const std::function<void()>& run) {
    const int count = lockCount_;
    Unlock(count);
    run();
    Lock(count);
}

bool Desktop::Sleep() {
    const std::optional<std::int64_t> idleTime = GetIdleTime();
    bool isWorthIt = false;
    RunUnlocked([&] { isWorthIt = screen_->Sleep(*GetWakeUp(), idleTime); });
    return isWorthIt;
}

void Desktop::PrepareToSleep() {
    if (!screen_) return;
    screen_->ReadEvents();  // some may have come along with an answer that was waited for
    events.WakeIn(GetIdleTime());
}

std::optional<std::int64_t> Desktop::GetIdleTime() {
    if (!events.IsIdle() || FindRepaint() || CanContinueHandlers()) return 0;
    const Timer* const next = FindNextTimer();
    if (!next) return {};
    return std::max<std::int64_t>(next->nextMs - screen_->Now(), 0);
}

void Desktop::StartTimer(NWindowId window, void* owner, int periodMs, bool goesOnUnseen) {
    StopTimer(window, owner);
    timers_.push_back({window, owner, periodMs, GetScreen().Now() + periodMs, goesOnUnseen});
}

void Desktop::StopTimer(NWindowId window, void* owner) {
    std::erase_if(timers_,
                  [&](const Timer& timer) { return timer.window == window && timer.owner == owner; });
}

Desktop::Timer* Desktop::FindNextTimer() {
    Timer* next = nullptr;
    for (Timer& timer : timers_) {
        const DesktopWindow* const window = Find(timer.window);
        const bool rests = !timer.goesOnUnseen && window && window->isHostHidden;
        if (!rests && (!next || timer.nextMs < next->nextMs)) next = &timer;
    }
    return next;
}

DesktopWindow& Desktop::Add(NSystemWindow::Kind kind, const NRect& place, NWindowHandler handler) {
    static std::uintptr_t lastNumber = 0;
    const NWindowId id{++lastNumber};
    DesktopWindow& window = windows_[id] = {id, kind, place, std::move(handler)};
    GetScreen().Create(window);
    return window;
}

void Desktop::Remove(NWindowId window) {
    windows_.erase(window);
    EndDialog(window);
    events.Drop(window);
    std::erase_if(timers_, [&](const Timer& timer) { return timer.window == window; });
    GetScreen().Destroy(window);
}

DesktopWindow* Desktop::Find(NWindowId window) {
    const auto found = windows_.find(window);
    return found == windows_.end() ? nullptr : &found->second;
}

NWindowId Desktop::FindEditor(NWindowId window) {
    const DesktopWindow* const found = Find(window);
    return found && Find(found->owner) ? FindEditor(found->owner) : window;
}
