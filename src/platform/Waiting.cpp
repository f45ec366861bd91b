#include "platform/Waiting.h"

#include <algorithm>
#include <exception>
#include <list>
#include <ranges>
#include <vector>

#include "core/NException.h"
#include "core/NUndying.h"
#include "platform/Desktop.h"
#include "platform/Fiber.h"
#include "platform/Handlers.h"
#include "platform/HostView.h"

struct Handler {
    Handler(NWindowId ofEvent, std::function<void()> function)
        : window(ofEvent), fiber([run = std::move(function)] { NGuard(run); }) {}

    NWindowId window;
    std::function<void()> hostCall;  // to be made while it pauses
    int lockCount = 0;               // how often it has the GuiLock, apart from those who run it
    Fiber fiber;
};

/** A handler that waits for the end of a dialog, or for the host to return from a call. */
struct Pause {
    Handler* handler;  // null for code that the host has called, which keeps the host waiting
    NWindowId editor;  // none when it may be any
    NWindowId dialog = NWindowId::None;
    bool isOver = false;

    bool WaitsForDialog() const { return dialog != NWindowId::None; }
    bool IsOf(NWindowId someEditor) const {
        return editor == NWindowId::None || someEditor == NWindowId::None || editor == someEditor;
    }
};

struct Handlers {
    std::list<Handler> all;
    Handler* running = nullptr;
    std::vector<Pause*> pauses;  // in the order in which they began
};

static Handlers& TheHandlers() {
    static NUndying<Handlers> handlers;
    return handlers.value;
}

/** Goes on with a handler, and makes its calls to the host from here. */
static void Resume(Handler& handler) {
    Desktop& desktop = Desktop::Get();
    const int outerLockCount = desktop.GetLockCount();
    desktop.Lock(handler.lockCount);

    Handlers& handlers = TheHandlers();
    Handler* const outer = std::exchange(handlers.running, &handler);
    handler.fiber.Resume();
    while (handler.hostCall) {
        handlers.running = nullptr;
        desktop.RunUnlocked(std::exchange(handler.hostCall, nullptr));
        handlers.running = &handler;
        handler.fiber.Resume();
    }
    handlers.running = outer;

    handler.lockCount = desktop.GetLockCount() - outerLockCount;
    desktop.Unlock(handler.lockCount);
    if (handler.fiber.HasEnded())
        handlers.all.remove_if([&](const Handler& other) { return &other == &handler; });
}

void RunHandler(NWindowId window, std::function<void()> handler) {
    const GuiLock guard;
    Resume(TheHandlers().all.emplace_back(window, std::move(handler)));
}

/** Of one editor, only the handler that has paused last may go on: it may use what the others have made. */
static Pause* FindInnermost(NWindowId editor) {
    for (Pause* const pause : TheHandlers().pauses | std::views::reverse)
        if (pause->IsOf(editor)) return pause;
    return nullptr;
}

static bool CanGoOn(const Pause* pause) { return pause->isOver && FindInnermost(pause->editor) == pause; }

static Handler* FindContinuable() {
    const std::vector<Pause*>& pauses = TheHandlers().pauses;
    const auto found =
        std::ranges::find_if(pauses, [](const Pause* pause) { return pause->handler && CanGoOn(pause); });
    return found == pauses.end() ? nullptr : (*found)->handler;
}

bool CanContinueHandlers() { return FindContinuable() != nullptr; }

void ContinueHandlers() {
    while (Handler* const handler = FindContinuable()) Resume(*handler);
}

void EndDialog(NWindowId dialog) {
    for (Pause* const pause : TheHandlers().pauses)
        if (pause->dialog == dialog) pause->isOver = true;
}

void EndWaitsOf(NWindowId editor) {
    for (Pause* const pause : TheHandlers().pauses)
        if (pause->WaitsForDialog() && pause->editor == editor) pause->isOver = true;
}

void FreeHandlers() { TheHandlers().pauses.shrink_to_fit(); }

/** For code that the host has called: the host waits, too. */
static void PumpUntilOver(const Pause& pause) {
    do {
        Pump();
    } while (!CanGoOn(&pause) && Desktop::Get().Sleep());
}

void WaitForDialog(NWindowId dialog) {
    Desktop& desktop = Desktop::Get();
    if (!desktop.Find(dialog)) return;
    Handlers& handlers = TheHandlers();
    Pause pause = {handlers.running, desktop.FindEditor(dialog), dialog};
    handlers.pauses.push_back(&pause);
    if (handlers.running) {
        handlers.running->fiber.Pause();
    } else {
        PumpUntilOver(pause);
    }
    std::erase(handlers.pauses, &pause);
}

void CallHost(const std::function<void()>& call) {
    Handlers& handlers = TheHandlers();
    Handler* const handler = handlers.running;
    std::exception_ptr failure;
    const auto guardedCall = [&] {
        try {
            call();
        } catch (...) {
            failure = std::current_exception();
        }
    };
    if (handler) {
        Pause pause = {handler, Desktop::Get().FindEditor(handler->window)};
        handlers.pauses.push_back(&pause);
        handler->hostCall = guardedCall;
        handler->fiber.Pause();
        std::erase(handlers.pauses, &pause);
    } else {
        Desktop::Get().RunUnlocked(guardedCall);
    }
    if (failure) std::rethrow_exception(failure);
}

bool EndDialogs(NWindowId editor) {
    const GuiLock guard;
    while (Pause* const innermost = FindInnermost(editor)) {
        if (!innermost->handler || !innermost->WaitsForDialog()) return false;
        innermost->isOver = true;
        Resume(*innermost->handler);
    }
    return true;
}
