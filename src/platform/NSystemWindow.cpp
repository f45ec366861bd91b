#include "platform/NSystemWindow.h"

#include <utility>

#include "platform/Desktop.h"

NSystemWindow::NSystemWindow(Kind kind, const NRect& place, NWindowHandler handler)
    : window_(Desktop::Get().Add(kind, place, std::move(handler))) {}

NSystemWindow::~NSystemWindow() {
    Hide();
    Desktop::Get().Remove(Id());
}

NWindowId NSystemWindow::Id() const { return window_.handle; }

void NSystemWindow::SetTitle(const NString& title) { Desktop::Get().GetScreen().SetTitle(Id(), title); }

void NSystemWindow::SetOwner(NWindowId owner) { window_.owner = owner; }

void NSystemWindow::SetHost(std::uintptr_t hostWindow) {
    if (hostWindow) Desktop::Get().LookForScreen();
    window_.host = hostWindow;
    window_.isHostHidden = false;
    window_.place = window_.ClientArea();
    Desktop::Get().GetScreen().Embed(window_);
}

void NSystemWindow::MakeMenu() { window_.isMenu = true; }

void NSystemWindow::SetShape(std::span<const NRect> parts) {
    Desktop::Get().GetScreen().SetShape(Id(), parts);
}

void NSystemWindow::Show() {
    ChangeState(true, false);
    if (window_.host) return;
    Desktop::Get().WindowOpened();
    TakeFocus();
}

void NSystemWindow::Hide() { ChangeState(false, false); }
void NSystemWindow::Minimize() { ChangeState(true, true); }

/** A window that nobody sees has neither the mouse nor the focus. */
void NSystemWindow::ChangeState(bool isVisible, bool isMinimized) {
    window_.isVisible = isVisible;
    window_.isMinimized = isMinimized;
    window_.updateArea = window_.ClientArea();
    Desktop& desktop = Desktop::Get();
    desktop.GetScreen().Show(window_);
    if (window_.IsOnScreen()) return;
    const NWindowId id = Id();
    if (desktop.GetCapture() == id) desktop.SetCapture(NWindowId::None);
    if (desktop.GetFocus() == id) desktop.SetFocus(NWindowId::None);
}

bool NSystemWindow::IsVisible() const { return window_.isVisible; }
bool NSystemWindow::IsMinimized() const { return window_.isMinimized; }

void NSystemWindow::Move(const NRect& place) {
    Desktop& desktop = Desktop::Get();
    const NSize oldSize = window_.Size();
    window_.place = window_.host ? place.MovedBy(-place.TopLeft()) : place;
    desktop.GetScreen().Place(window_);
    if (window_.Size() != oldSize) desktop.SendSize(Id());
}

NRect NSystemWindow::GetPlace() const {
    return window_.ClientArea().MovedBy(Desktop::Get().GetScreen().GetOrigin(window_));
}

void NSystemWindow::LimitSize(NSize least, NSize most) {
    if (least == window_.leastSize && most == window_.mostSize) return;
    window_.leastSize = least;
    window_.mostSize = most;
    Desktop::Get().GetScreen().LimitSize(window_);
}

void NSystemWindow::TakeFocus() { Desktop::Get().SetFocus(Id()); }
bool NSystemWindow::HasFocus() const { return Desktop::Get().GetFocus() == Id(); }
void NSystemWindow::KeepFocus(bool keeps) { window_.keepsFocus = keeps; }

void NSystemWindow::WantKeys(bool wanted) {
    const bool isNew = std::exchange(window_.wantsKeys, wanted) != wanted;
    if (isNew && HasFocus()) Desktop::Get().GetScreen().SetFocus(&window_);
}

void NSystemWindow::WantArrows(bool wanted) { window_.wantsArrows = wanted; }

void NSystemWindow::CaptureMouse() { Desktop::Get().SetCapture(Id()); }

void NSystemWindow::TrackMouseLeave() { Desktop::Get().TrackMouseLeave(Id()); }

void NSystemWindow::AcceptFiles(bool accept) {
    window_.acceptsFiles = accept;
    Desktop::Get().GetScreen().AcceptFiles(window_);
}

void NSystemWindow::StartTimer(void* owner, int periodMs, bool goesOnUnseen) {
    Desktop::Get().StartTimer(Id(), owner, periodMs, goesOnUnseen);
}

void NSystemWindow::StopTimer(void* owner) { Desktop::Get().StopTimer(Id(), owner); }

void NSystemWindow::Invalidate(const NRect& area) { window_.Invalidate(area); }

void NSystemWindow::Update() {
    if (window_.IsOnScreen() && !window_.updateArea.IsEmpty()) Desktop::Get().Send(Id(), NPaintEvent());
}

NRect NSystemWindow::TakeUpdateArea() { return std::exchange(window_.updateArea, {}); }

void NSystemWindow::ShowPicture(const NRect& area, const Picture& picture) {
    const NRect inside = area & NRect::Of(picture.size);
    if (!inside.IsEmpty()) Desktop::Get().GetScreen().ShowPicture(Id(), inside, picture);
}
