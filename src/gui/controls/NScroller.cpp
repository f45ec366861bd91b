#include "gui/controls/NScroller.h"

#include "gui/content/NLoadAttribute.h"
#include "gui/core/NLayoutCorner.h"
#include "gui/core/NStyle.h"
#include "gui/core/NWindows.h"
#include "gui/lists/NScrollBar.h"

static constexpr int scrollStep = 16;  // in design units

NScroller::NScroller(NControl& parent, NString name, NStretch scrolled, NControlType type)
    : NControl(parent, std::move(name)),
      horizontalBar_(AddBar("hscrollbar", NAxis::X, scrolled.width)),
      verticalBar_(AddBar("vscrollbar", NAxis::Y, scrolled.height)),
      container_(Add<NContainer>("container")) {
    isTabStop = false;
    isMouseTransparent = true;
    coversFreeChildren = false;
    SetControlType(type);
    ClearSize();
    auto& layout = AddLayout<NLayoutCorner>();
    layout.styleSpace = NStdMetric::ScrollerLayoutSpace;
    layout.AddControl(horizontalBar_, NLayoutCorner::Target::Bottom);
    layout.AddControl(verticalBar_, NLayoutCorner::Target::Right);
}

NContainer& NScroller::AddPage(NControl& window) {
    auto& scroller = window.Add<NScroller>("page", NStretch{}, NControlType::Empty);
    window.SetClientControl(&scroller);
    return scroller.container_;
}

NScrollBar& NScroller::AddBar(NString name, NAxis axis, bool isVisible) {
    auto& bar = Add<NScrollBar>(std::move(name), axis);
    bar.SetVisible(isVisible);
    bar.OnNotify.Connect<&NScroller::UpdateLayout>(this);
    return bar;
}

void NScroller::Actualise() {
    container_.LayoutChildren();
    UpdateLayout();
}

/** Texts that wrap would rather be wide than high, but they have all the height that they need. */
NSize NScroller::GetContentSize() {
    NSize size = container_.GetMinimalSize();
    if (const NControl* text = GetWrappingText()) size.width = text->GetMinimalSize().width;
    for (const NAxis axis : NAxes)
        if (GetBar(axis).IsVisible()) Along(size, axis) = 0;
    return size;
}

NStretch NScroller::GetLayoutFlags() const {
    const bool scrolls = horizontalBar_.IsVisible() || verticalBar_.IsVisible();
    return scrolls ? NStretch{true, true} : container_.GetLayoutFlags();
}

/** The height of texts that wrap follows from their width. */
int NScroller::GetNeededExtent(NAxis axis) const {
    NControl* const text = GetWrappingText();
    if (axis == NAxis::X || !text) return Along(container_.GetMinimalSize(), axis);
    return text->ComputePlasticSizeFramed(NAxis::X, container_.GetSize().width);
}

/** Null if something else is in the container. */
NControl* NScroller::GetWrappingText() const {
    NControl* const client = container_.GetClientControl();
    return client && client->isPlastic ? client : nullptr;
}

void NScroller::UpdateVisibleRectangle() {
    NControl::UpdateVisibleRectangle();
    NPoint offset;
    for (const NAxis axis : NAxes) {
        NScrollBar& bar = GetBar(axis);
        const int room = Along(GetClientRectangle(), axis);
        int extent = room;
        bar.step = GetStyle().Scale(scrollStep);
        if (bar.IsVisible()) {
            extent = std::max(room, GetNeededExtent(axis));
            bar.SetRange(0, extent - 1, bar.GetPosition(), room);
            Along(offset, axis) = -bar.GetPosition();
        }
        container_.SetExtent(axis, extent);
    }
    container_.SetScrollOffset(offset);
}

/** A swipe goes on scrolling, though it may bring a control under the pointer that uses the wheel itself. */
bool NScroller::PreviewEvent(const NSystemEvent& event) {
    const bool isOfSwipe = event.type == NSystemEvent::MouseWheel && event.position == swipe_.place &&
                           NWindows::Get().GetWindowSystem().Now() < swipe_.endMs;
    return isOfSwipe ? ProcessEvent(event) : NControl::PreviewEvent(event);
}

bool NScroller::ProcessEvent(const NSystemEvent& event) {
    if (event.type != NSystemEvent::MouseWheel) return NControl::ProcessEvent(event);
    constexpr int longestPauseMs = 300;
    swipe_ = {event.position, NWindows::Get().GetWindowSystem().Now() + longestPauseMs};
    verticalBar_.SetPosition(verticalBar_.GetPosition() - NWheelSteps(event) * verticalBar_.step);
    UpdateLayout();
    return true;
}

void NScroller::BeginToScroll(NAxis axis) { GetBar(axis).SetVisible(true); }

/** By no more than it has to. Of a control that is larger than the page, the beginning is what counts. */
void NScroller::ScrollTo(const NControl& control) {
    const NRect page = GetClientRectangle();
    const NRect place = NRect::Of(control.GetWindowOrigin() - GetWindowOrigin(), control.GetSize());
    for (const NAxis axis : NAxes) {
        NScrollBar& bar = GetBar(axis);
        if (!bar.IsVisible()) continue;
        const int toStart = Start(place, axis) - Start(page, axis);
        const int toEnd = std::max(End(place, axis) - End(page, axis), 0);
        bar.SetPosition(bar.GetPosition() + std::min(toStart, toEnd));
    }
    UpdateLayout();
}

void NScroller::LoadFromXML(const NXMLItem& item) {
    NControl::LoadFromXML(item);
    if (bool isSet; NLoadAttribute(item, "hscrollbar", isSet)) horizontalBar_.SetVisible(isSet);
    if (bool isSet; NLoadAttribute(item, "vscrollbar", isSet)) verticalBar_.SetVisible(isSet);
}
