#include <algorithm>
#include <numeric>

#include "gui/core/NStyle.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "streams/NFile.h"
#include "xml/NXMLItem.h"

static NWindowSystem& WindowSystem() { return NWindows::Get().GetWindowSystem(); }

/** Moves it back by what lies beyond the area, but never its beginning out of it. */
static NRect MovedInto(NRect rectangle, const NRect& area) {
    for (const NAxis axis : NAxes) {
        const int extent = Along(rectangle, axis);
        int& start = Start(rectangle, axis);
        start = std::max(std::min(start, End(area, axis) - extent + 1), Start(area, axis));
        End(rectangle, axis) = start + extent - 1;
    }
    return rectangle;
}

void NWindow::Resize(NSize size) {
    Want(size);
    ApplySize(size);
}

void NWindow::Want(NSize size) {
    wantedSize_ = size;
    latestSizes_ = {size};
}

/**
 * Takes the size that was asked for, as far as its contents can use it, and as much more as they need. An
 * open window stays in view, on the monitor that it is on.
 */
void NWindow::SurroundContents(NSize needed) {
    const NSize before = size_;
    const NStretch stretch = GetLayoutFlags();
    NSize size = needed;
    for (const NAxis axis : NAxes)
        if (!hasExactSize && stretch.Has(axis))
            Along(size, axis) = std::max(Along(needed, axis), Along(wantedSize_, axis));
    ApplySize(size);
    const bool hasGrown = (size_ | before) != before;
    if (!hasGrown || !isShown_ || isEmbedded_) return;
    const NRect place = systemWindow_->GetPlace();
    const NRect area = WindowSystem().GetWorkArea(NRect::Of(place.TopLeft(), before).Center());
    MoveSystemWindow(MovedInto(place, area).TopLeft());
}

void NWindow::ApplySize(NSize size) {
    if (size == size_) return;
    const NSize before = std::exchange(size_, size);
    if (!HadLately(size)) latestSizes_.push_back(size);
    UpdateLayout();
    ResizeSystemWindow();
    OnWindowResized(before, size);  // may ask the host, which must not wait for us
}

bool NWindow::HadLately(NSize size) const {
    return std::ranges::find(latestSizes_, size) != latestSizes_.end();
}

/** Late hosts still tell what it had before its contents changed. Nobody wants that. */
void NWindow::TakeSystemSize(NSize size) {
    if (size == size_) return;
    if (!isCollapsed_) {
        size_ = size | minimalSize_;
        if (!HadLately(size)) Want(size_);
    }
    UpdateLayout();
}

/** Opened again, it moves up by what has no room below. */
void NWindow::TakeCollapsedSize() {
    const NRect area = GetWorkArea();
    UpdateLayout();
    ResizeSystemWindow();
    if (!isCollapsed_) MoveSystemWindow(MovedInto(systemWindow_->GetPlace(), area).TopLeft());
    OnWindowResized(size_, GetSize());
}

void NWindow::SetWindowRectangle(const NRect& rectangle) {
    TakeSystemSize(rectangle.Size());
    MoveSystemWindow(rectangle);
}

void NWindow::ResizeSystemWindow() {
    LimitSystemSize(GetSize());
    systemWindow_->Move(NRect::Of(systemWindow_->GetPlace().TopLeft(), GetSize()));
}

/** Window managers let the user resize any window. One that cannot grow keeps the size. */
void NWindow::LimitSystemSize(NSize size) {
    NSize least = size;
    NSize most = size;
    for (const NAxis axis : NAxes) {
        if (!isResizable.Has(axis) || isCollapsed_) continue;
        Along(least, axis) = Along(minimalSize_, axis);
        Along(most, axis) = Along(maximalSize, axis);
    }
    systemWindow_->LimitSize(least, most);
}

void NWindow::MoveSystemWindow(NPoint position) {
    MoveSystemWindow(NRect::Of(position, systemWindow_->GetPlace().Size()));
}

void NWindow::MoveSystemWindow(const NRect& place) {
    LimitSystemSize(place.Size());
    systemWindow_->Move(place);
    SetPosition(systemWindow_->GetPlace().TopLeft());  // a host keeps it where it wants it
}

NRect NWindow::GetWorkArea() const {
    const NRect place = systemWindow_->GetPlace();
    return WindowSystem().GetWorkArea(
        {std::midpoint(place.left, place.right), std::midpoint(place.top, place.bottom)});
}

void NWindow::MoveToScreenCenter() {
    const NRect area = owner_ ? owner_->GetWorkArea() : WindowSystem().GetWorkArea();
    const NSize size = GetSize();
    const NPoint corner = area.Center() - NPoint{size.width / 2, size.height / 2};
    MoveSystemWindow(MovedInto(NRect::Of(corner, size), area).TopLeft());
}

/** Shrinks it to what there is room for. What can scroll does so then. */
void NWindow::FitInto(const NRect& workArea) {
    const NSize room = workArea.Size();
    if (!fitsOnScreen || (size_ | room) == room) return;
    wantedSize_ = size_;  // what scrolls needs less, but can use as much
    for (const NAxis axis : NAxes)
        if (Along(minimalSize_, axis) > Along(room, axis))
            ForEach([axis](NControl& control) { control.BeginToScroll(axis); });
    LayoutChildren();
    NSize size = size_;
    for (const NAxis axis : NAxes) {
        Along(size, axis) = std::min(Along(size, axis), Along(room, axis));
        SetMinimalExtent(axis, std::min(Along(minimalSize_, axis), Along(room, axis)));
    }
    Resize(size);
    MoveSystemWindow(MovedInto(NRect::Of(position_, GetSize()), workArea).TopLeft());
}

void NWindow::MoveIntoWorkArea(NPoint position) {
    const NRect area = WindowSystem().GetWorkArea(position);
    MoveSystemWindow(MovedInto(NRect::Of(position, GetSize()), area).TopLeft());
}

void NWindow::MaximizeWindow() {
    if (!isResizable.HasAny()) return;
    drag_.reset();
    ReleaseMouse();
    if (IsWindowMaximized()) return;
    restoredPlace_ = systemWindow_->GetPlace();
    SetWindowRectangle(GetWorkArea());
}

void NWindow::RestoreWindow() {
    if (!isResizable.HasAny()) return;
    drag_.reset();
    ReleaseMouse();
    if (systemWindow_->IsMinimized()) return systemWindow_->Show();
    const std::optional<NRect> place = std::exchange(restoredPlace_, {});
    if (place) SetWindowRectangle(*place);
}

void NWindow::ToggleMaximized() {
    if (IsWindowMaximized()) {
        RestoreWindow();
    } else {
        MaximizeWindow();
    }
}

/** With all that waits for it, unless that is in a window of the host. */
void NWindow::MinimizeWindow() {
    for (const NWindow* window = this; window; window = window->isDialog_ ? window->owner_ : nullptr)
        if (window->isEmbedded_) return;
    drag_.reset();
    for (NWindow* window = this; window; window = window->isDialog_ ? window->owner_ : nullptr) {
        window->ReleaseMouse();
        window->systemWindow_->Minimize();
    }
}

void NWindow::SetHostParent(std::uintptr_t hostWindow) {
    systemWindow_->SetHost(hostWindow);
    isEmbedded_ = hostWindow != 0;
}

// Moving and resizing with the mouse. The position of an event is relative to where the window was at that
// time, so each step asks for the mouse and the window as they are now.

/** The edges there that can be moved. At a corner they reach further. */
int NWindow::HitTestBorder(NPoint position) const {
    if (isCollapsed_ || backgroundBitmap_ || !isResizable.HasAny() || IsWindowMaximized()) return 0;
    const auto distance = [&](NAxis axis) {
        const int place = Along(position, axis);
        return std::min(place, Along(GetSize(), axis) - place);
    };
    const bool isCorner = distance(NAxis::X) < 4 * resizeBorder && distance(NAxis::Y) < 4 * resizeBorder;
    const int reach = isCorner ? 4 * resizeBorder : resizeBorder;

    int edges = 0;
    for (const NAxis axis : NAxes) {
        if (!isResizable.Has(axis)) continue;
        const int place = Along(position, axis);
        if (place > Along(GetSize(), axis) - reach) {
            edges |= axis == NAxis::X ? Border::Right : Border::Bottom;
        } else if (place < reach && !isEmbedded_) {
            edges |= axis == NAxis::X ? Border::Left : Border::Top;
        }
    }
    return edges && HitTestChildren(position) ? 0 : edges;
}

NStdCursor NWindow::GetCursor(NPoint position) const {
    const int edges = HitTestBorder(position);
    const bool isWidth = edges & (Border::Left | Border::Right);
    const bool isHeight = edges & (Border::Top | Border::Bottom);
    if (isWidth && isHeight) return NStdCursor::Size;
    if (isWidth) return NStdCursor::ArrowLeftRight;
    return isHeight ? NStdCursor::ArrowUpDown : NStdCursor::Arrow;
}

void NWindow::BeginDrag(int edges, NPoint position) {
    if (IsWindowMaximized()) return;
    position_ = systemWindow_->GetPlace().TopLeft();
    ForEach([](NControl& control) { control.pressedButtons_ = 0; });  // the press was for this
    CaptureMouse();
    drag_ = {.edges = edges, .grip = position};
}

void NWindow::ContinueDrag() {
    const NPoint mouse = GetMousePosition();
    if (drag_->edges == 0) return MoveSystemWindow(position_ + mouse - drag_->grip);
    const NRect rectangle = GetDraggedRectangle(mouse);
    if (isEmbedded_) return SetSize(rectangle.Size());
    SetWindowRectangle(rectangle);
}

void NWindow::EndDrag() {
    ContinueDrag();
    drag_.reset();
    ReleaseMouse();
}

/** The dragged edges follow the mouse; the others stay. */
NRect NWindow::GetDraggedRectangle(NPoint position) const {
    NRect rectangle = NRect::Of(position_, size_);
    for (const NAxis axis : NAxes) {
        const int mouse = Along(position, axis);
        const bool isStart = drag_->edges & (axis == NAxis::X ? Border::Left : Border::Top);
        const bool isEnd = drag_->edges & (axis == NAxis::X ? Border::Right : Border::Bottom);
        int extent = Along(size_, axis);
        if (isStart) extent -= mouse;
        if (isEnd) extent = mouse;

        const int minimal = Along(minimalSize_, axis);
        const int maximal = isResizable.Has(axis) ? Along(maximalSize, axis) : minimal;
        extent = std::max(std::min(extent, maximal), minimal);
        if (isStart) Start(rectangle, axis) = End(rectangle, axis) - extent + 1;
        End(rectangle, axis) = Start(rectangle, axis) + extent - 1;
    }
    return rectangle;
}

// What the next session gets back.

/** Of a maximized window, where it goes back to. */
bool NWindow::SavePlacement(NXMLItem& item) const {
    if (savesWindowPosition) {
        const NPoint position = restoredPlace_.value_or(systemWindow_->GetPlace()).TopLeft();
        item.SetAttribute("windowposx", position.x);
        item.SetAttribute("windowposy", position.y);
    }
    if (savesWindowSize) {
        const NSize size = restoredPlace_ ? restoredPlace_->Size() : size_;
        item.SetAttribute("windowsizex", size.width);
        item.SetAttribute("windowsizey", size.height);
        item.SetAttribute("maximized", int{IsWindowMaximized()});
    }
    return savesWindowPosition;
}

/** Nothing without a number, or with one that no screen can have. */
static std::optional<int> ReadNumber(const NXMLItem& item, const NString& name) {
    constexpr int tooLarge = 1'000'000;
    const NString* const text = item.FindAttribute(name);
    const std::optional<std::int64_t> number = text ? text->ParseInteger() : std::nullopt;
    if (!number || *number <= -tooLarge || *number >= tooLarge) return {};
    return static_cast<int>(*number);
}

void NWindow::LoadPlacement(const NXMLItem& item) {
    if (!savesWindowPosition && !savesWindowSize) return;
    const std::optional<int> x = ReadNumber(item, "windowposx");
    const std::optional<int> y = ReadNumber(item, "windowposy");
    if (x && y) {
        RestorePlace({*x, *y}, {ReadNumber(item, "windowsizex").value_or(0),
                                ReadNumber(item, "windowsizey").value_or(0)});
    }
    if (ReadNumber(item, "maximized").value_or(0) == 0) return;
    MaximizeWindow();
    hasLoadedPlacement_ = true;
}

/** Leaves the window as it is when the place is more than a screen away from the work area. */
void NWindow::RestorePlace(NPoint corner, NSize size) {
    const NPoint middle = corner + NPoint{size.width / 2, size.height / 2};
    const NRect area = WindowSystem().GetWorkArea(middle);
    if (!hasLayout_) {
        LayoutChildren();
        FitInto(area);
    }
    for (const NAxis axis : NAxes)
        if (Along(size, axis) <= 0) Along(size, axis) = Along(size_, axis);
    size = size | minimalSize_;  // which a larger style has changed
    const NRect place = NRect::Of(corner, size);
    const NSize room = area.Size();
    const NRect reach = {area.left - room.width, area.top - room.height, area.right + room.width,
                         area.bottom + room.height};
    if ((place & reach) != place) return;
    size_ = {std::min(size.width, room.width), std::min(size.height, room.height)};
    Want(size_);
    if (isCollapsed_) collapsedSize_ = GetStyle().GetCollapsedSize(*this);
    SetWindowRectangle(NRect::Of(MovedInto(place, area).TopLeft(), GetSize()));
    hasLoadedPlacement_ = true;
}

static NString GetStateFilePath(const NWindow& window) {
    return NFile::CombinePath(NWindows::Get().GetDataFolder(), window.GetName() + ".winstate");
}

void NWindow::SaveStateFile() {
    NGuard([this] {
        NXMLItem state("ControlState");
        SaveState(state);
        state.SaveToFile(GetStateFilePath(*this), NXMLForm::Indented);
    });
}

/** Without one, or with one that cannot be read, the window stays as it was built. */
void NWindow::LoadStateFile() {
    NGuard([this] {
        const NString path = GetStateFilePath(*this);
        if (!NFile::Exists(path)) return;
        NXMLItem state;
        state.LoadFromFile(path);
        LoadState(state);
    });
}
