#include "gui/core/NWindowSystemMSWindows.h"

#include "core/NEventProcessor.h"
#include "gui/core/NMSWindowsWindowDescriptor.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindowProc.h"
#include "gui/draw/NCursor.h"
#include "platform/Input.h"
#include "platform/NativeWindow.h"
#include "platform/Painting.h"
#include "platform/Waiting.h"

static HWND Handle(const NWindow& window) { return window.GetDescriptor().handle; }

static NPoint InWindow(const NWindow& window, NPoint point) {
    ScreenToClient(Handle(window), &point);
    return point;
}

NRect NWindowSystemMSWindows::GetWorkArea() const { return ::GetWorkArea(nullptr); }

NRect NWindowSystemMSWindows::GetWorkArea(NPoint position) const { return ::GetWorkArea(&position); }

void NWindowSystemMSWindows::CreateSystemWindow(NWindow& window, NWindowKind kind) {
    const auto nativeKind = kind == NWindowKind::Tool ? NativeWindowKind::Tool : NativeWindowKind::Normal;
    const NRect place = NRect::Of(window.GetPosition(), window.GetSize());
    window.GetDescriptor().handle = CreateNativeWindow(nativeKind, place, &NWindowProc::Run, &window);
    SetWindowTitle(window);
}

void NWindowSystemMSWindows::DestroySystemWindow(NWindow& window) { DestroyWindow(Handle(window)); }

void NWindowSystemMSWindows::SetOwnerWindow(NWindow& window, NWindow* owner) {
    SetOwner(Handle(window), owner ? Handle(*owner) : nullptr);
}

void NWindowSystemMSWindows::SetHostParent(NWindow& window, std::uintptr_t hostWindow) {
    SetParent(Handle(window), reinterpret_cast<HWND>(hostWindow));
}

void NWindowSystemMSWindows::SetWindowTitle(NWindow& window) {
    SetWindowTextW(Handle(window), window.GetCaption());
}

void NWindowSystemMSWindows::SetWindowPosition(NWindow& window, NPoint position) {
    SetWindowRectangle(window, NRect::Of(position, GetWindowRectangle(window).Size()));
}

void NWindowSystemMSWindows::SetWindowSize(NWindow& window, NSize size) {
    MoveWindow(Handle(window), NRect::Of(GetWindowRectangle(window).TopLeft(), size));
}

void NWindowSystemMSWindows::SetWindowRectangle(NWindow& window, const NRect& rectangle) {
    MoveWindow(Handle(window), rectangle);
    window.SetPosition(GetWindowRectangle(window).TopLeft());  // a host keeps it where it wants it
}

NRect NWindowSystemMSWindows::GetWindowRectangle(const NWindow& window) const {
    return GetWindowRect(Handle(window));
}

void NWindowSystemMSWindows::MaximizeWindow(NWindow& window) {
    NMSWindowsWindowDescriptor& descriptor = window.GetDescriptor();
    if (std::exchange(descriptor.isMaximized, true)) return;
    descriptor.restoreRectangle = GetWindowRectangle(window);
    window.SetWindowRectangle(window.GetWorkArea());
}

void NWindowSystemMSWindows::RestoreWindow(NWindow& window) {
    NMSWindowsWindowDescriptor& descriptor = window.GetDescriptor();
    if (IsIconic(descriptor.handle)) return ::ShowWindow(descriptor.handle, SW_RESTORE);
    if (std::exchange(descriptor.isMaximized, false)) window.SetWindowRectangle(descriptor.restoreRectangle);
}

void NWindowSystemMSWindows::MinimizeWindow(NWindow& window) { ::ShowWindow(Handle(window), SW_MINIMIZE); }

bool NWindowSystemMSWindows::IsWindowMaximized(const NWindow& window) const {
    return window.GetDescriptor().isMaximized;
}

void NWindowSystemMSWindows::ShowSystemWindow(NWindow& window) {
    DragAcceptFiles(Handle(window), window.acceptsFiles);
    if (window.isMenu) MakeMenu(Handle(window));
    ::ShowWindow(Handle(window), SW_SHOWNORMAL);
}

void NWindowSystemMSWindows::HideSystemWindow(NWindow& window) {
    ::ShowWindow(Handle(window), SW_HIDE);
    const bool isSubmenu = window.isMenu && window.GetOwner() && window.GetOwner()->isMenu;
    if (!isSubmenu) dropsClicksUntilMs_ = GetTickCount64() + 100;
}

bool NWindowSystemMSWindows::DropsClicks() { return GetTickCount64() < dropsClicksUntilMs_; }

bool NWindowSystemMSWindows::IsSystemWindowVisible(const NWindow& window) const {
    return ::IsWindowVisible(Handle(window));
}

void NWindowSystemMSWindows::ActivateSystemWindow(NWindow& window) {
    ReleaseCapture();
    SetFocus(Handle(window));
}

NWindow* NWindowSystemMSWindows::GetForegroundControl() const {
    return static_cast<NWindow*>(GetUserData(GetFocus()));
}

void NWindowSystemMSWindows::WantKeys(NWindow& window, bool wantsKeys) {
    ::WantKeys(Handle(window), wantsKeys);
}

void NWindowSystemMSWindows::WantArrows(NWindow& window, bool wantsArrows) {
    ::WantArrows(Handle(window), wantsArrows);
}

void NWindowSystemMSWindows::RunModalLoop(NWindow& window) {
    if (window.modalResult_ != NModalValue::None) return;
    const HWND handle = Handle(window);
    const bool isEnded = WaitForMessage(handle, WM_USER);
    const bool isThere = GetUserData(handle) != nullptr;
    if (!isEnded && isThere) window.modalResult_ = NModalValue::Cancel;  // its editor is about to go
}

void NWindowSystemMSWindows::EndModal(NWindow& window, NModalValue result) {
    if (window.modalResult_ != NModalValue::None) return;
    window.modalResult_ = result;
    PostMessageW(Handle(window), WM_USER);
}

int NWindowSystemMSWindows::ProcessPendingMessages() {
    int count = 0;
    int idleCount = 0;  // of those that may come again and again
    for (MSG message; count < 1024 && idleCount <= 10 && PeekMessageW(&message); ++count) {
        idleCount = message.message == WM_PAINT || message.message == WM_TIMER ? idleCount + 1 : 0;
        DispatchMessageW(&message);
    }
    NLibraryEventProcessor().ProcessQueue();
    return count;
}

void NWindowSystemMSWindows::InvalidateWindowArea(NWindow& window, const NRect& rectangle) {
    InvalidateRect(Handle(window), &rectangle);
}

void NWindowSystemMSWindows::UpdateSystemWindow(NWindow& window) { UpdateWindow(Handle(window)); }

NBitmap NWindowSystemMSWindows::CaptureWindowImage(NWindow& window) {
    window.Invalidate();
    window.UpdateWindowNow();
    NBitmap image = window.GetDescriptor().backBuffer;
    for (NColor& pixel : image.GetPixels()) pixel.alpha = 255;
    return image;
}

void NWindowSystemMSWindows::SetMouseCapture(NWindow& window, bool captures) {
    if (captures) {
        SetCapture(Handle(window));
    } else {
        ReleaseCapture();
    }
}

void NWindowSystemMSWindows::TrackMouseLeave(NWindow& window) { ::TrackMouseLeave(Handle(window)); }

/** A cursor in the form that the system wants. */
class NWin32Cursor : public NObject {
public:
    explicit NWin32Cursor(const NCursor& cursor) {
        NBitmap image = cursor.bitmap;
        for (NColor& pixel : image.GetPixels()) pixel.alpha = pixel.alpha < cursor.alphaThreshold ? 0 : 255;
        handle_ = MakeCursor({image.GetPixels().data(), image.GetSize()}, cursor.hotSpot);
    }
    ~NWin32Cursor() override { DestroyCursor(handle_); }

    HCURSOR Handle() const { return handle_; }

private:
    HCURSOR handle_;
};

void NWindowSystemMSWindows::SetWindowCursor(const NCursor& cursor) {
    const auto* native = cursor.attachments.Find<NWin32Cursor>();
    if (!native) native = &cursor.attachments.Attach(std::make_unique<NWin32Cursor>(cursor));
    SetCursor(native->Handle());
}

NPoint NWindowSystemMSWindows::GetScreenCursorPosition() const { return GetCursorPos(); }

NPoint NWindowSystemMSWindows::GetCursorPosition(const NWindow& window) const {
    return InWindow(window, GetCursorPos());
}

void NWindowSystemMSWindows::HoldPointer(const NWindow& window, NPoint start) {
    ClientToScreen(Handle(window), &start);
    ::HoldPointer(start);
}

std::uint8_t NWindowSystemMSWindows::GetInputState() const { return GetHeldKeys(); }

void NWindowSystemMSWindows::SetControlTimer(NControl& control, int periodMs) {
    const HWND handle = Handle(control.GetWindow());
    const auto id = reinterpret_cast<WPARAM>(&control);
    if (periodMs > 0) {
        SetTimer(handle, id, periodMs, control.ticksUnseen);
    } else {
        KillTimer(handle, id);
    }
}
