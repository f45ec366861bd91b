#include "platform/NWindowSystem.h"

#include "core/NEventProcessor.h"
#include "platform/Desktop.h"
#include "platform/Fiber.h"

static std::vector<std::uint32_t> CopyPixels(const Picture& picture) {
    const auto* const pixels = static_cast<const std::uint32_t*>(picture.pixels);
    return {pixels, pixels + std::ptrdiff_t{picture.size.width} * picture.size.height};
}

NSystemCursor::NSystemCursor(const Picture& picture, NPoint hotSpot)
    : pixels_(CopyPixels(picture)), size_(picture.size), hotSpot_(hotSpot) {}

/** Otherwise it went with its screen. */
NSystemCursor::~NSystemCursor() {
    if (IsOnScreen()) Desktop::Get().GetScreen().DestroyCursor(id_);
}

bool NSystemCursor::IsOnScreen() const {
    const Desktop& desktop = Desktop::Get();
    return desktop.HasScreen() && desktop.GetScreenNumber() == screenNumber_;
}

CursorId NSystemCursor::Id() const {
    if (IsOnScreen()) return id_;
    Desktop& desktop = Desktop::Get();
    id_ = desktop.GetScreen().MakeCursor({pixels_.data(), size_}, hotSpot_);
    screenNumber_ = desktop.GetScreenNumber();
    return id_;
}

NWindowSystem::Description NWindowSystem::GetDescription() const {
    return Desktop::Get().GetScreen().GetDescription();
}

NRect NWindowSystem::GetWorkArea() const { return Desktop::Get().GetScreen().GetWorkArea(nullptr); }

NRect NWindowSystem::GetWorkArea(NPoint screenPoint) const {
    return Desktop::Get().GetScreen().GetWorkArea(&screenPoint);
}

NString NWindowSystem::GetTitleAt(NPoint screenPoint) const {
    return Desktop::Get().GetScreen().GetTitleAt(screenPoint);
}

std::uint8_t NWindowSystem::GetInputState() const { return Desktop::Get().GetScreen().GetPointer().held; }

NPoint NWindowSystem::GetScreenCursorPosition() const {
    return Desktop::Get().GetScreen().GetPointer().point;
}

void NWindowSystem::SetCursor(const NSystemCursor& cursor) {
    Desktop& desktop = Desktop::Get();
    desktop.GetScreen().SetCursor(desktop.MouseTarget(), cursor.Id());
}

void NWindowSystem::ReleaseMouse() { Desktop::Get().SetCapture(NWindowId::None); }

void NWindowSystem::SetDoubleClickDistance(int pixels) { Desktop::Get().SetDoubleClickDistance(pixels); }

void NWindowSystem::HoldPointer(NPoint screenStart) { Desktop::Get().HoldPointer(screenStart); }

std::int64_t NWindowSystem::Now() const { return Desktop::Get().GetScreen().Now(); }

int NWindowSystem::ProcessPendingEvents() {
    constexpr int mostEvents = 1024;
    constexpr int mostIdleEvents = 10;  // in a row, of those that may come again and again
    Desktop& desktop = Desktop::Get();
    int count = 0;
    int idleCount = 0;
    for (; count < mostEvents && idleCount <= mostIdleEvents; ++count) {
        const std::optional<QueuedEvent> next = desktop.TakeNext();
        if (!next) break;
        const bool isIdle = std::holds_alternative<NPaintEvent>(next->event) ||
                            std::holds_alternative<NTimerEvent>(next->event);
        idleCount = isIdle ? idleCount + 1 : 0;
        desktop.Deliver(*next);
    }
    NLibraryEventProcessor().ProcessQueue();
    return count;
}

void NWindowSystem::Close() {
    Desktop::Get().Close();
    FreeHandlers();
    Fiber::FreeStacks();
}

void WakeGuiThread() { Desktop::Get().events.Wake(); }
