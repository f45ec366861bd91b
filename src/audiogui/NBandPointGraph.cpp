#include "audiogui/NBandPointGraph.h"

#include "core/NFormat.h"
#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

using NAudioFilters::FilterType;

static constexpr int handleLength = 40;  // of the widest band, more than that of the narrowest one
static constexpr int handleStart = 10;   // of the narrowest one, from the edge of the point

static bool HasWidth(const NEqualizerBand& band) {
    return band.type != FilterType::LowPass6 && band.type != FilterType::HighPass6;
}

int NBandPointGraph::Scale(int length) const { return GetEditor().GetStyle().Scale(length); }

NPoint NBandPointGraph::GetPixel(const NEqualizerBand& band) const {
    return GetMapping().ToNearestPixel({band.x, band.y});
}

/** Bands that are on go first, and the points of all before their handles. */
NBandPointGraph::Target NBandPointGraph::FindTarget(NPoint position) const {
    Target disabledPoint, handle;
    for (int index = 0; index < NEqualizer::bandCount; ++index) {
        const NEqualizerBand& band = GetBand(index);
        const NPoint distance = position - GetPixel(band);
        if (std::abs(distance.y) > GetRadius()) continue;
        const bool isPoint = std::abs(distance.x) <= GetRadius();
        if (isPoint && band.isEnabled) return {Target::Point, index};
        if (isPoint) disabledPoint = {Target::Point, index};
        const bool isHandle = std::abs(distance.x) <= GetRadius() + Scale(handleStart + handleLength);
        if (isHandle && band.isEnabled && HasWidth(band) && !handle.part) handle = {Target::Width, index};
    }
    return disabledPoint.part ? disabledPoint : handle;
}

// Painting. The first band lies on top.

void NBandPointGraph::Paint(NDrawer& drawer) {
    const NRect area = GetEditor().GetArea();
    const NRect& client = GetEditor().GetClientRectangle();
    const NRect overlay = {area.left - Scale(2), client.top, client.right, area.bottom + Scale(2)};
    drawer.SetClipRect(drawer.GetClipRect() & overlay);
    for (int index = NEqualizer::bandCount - 1; index >= 0; --index) PaintBand(drawer, index);
}

void NBandPointGraph::PaintBand(NDrawer& drawer, int index) const {
    constexpr std::uint8_t saturation = 100, brightness = 226, darkness = 28;
    constexpr int disabledOpacity = 51, handleOpacity = 221;
    const NEqualizerBand& band = GetBand(index);
    const int alpha =
        band.isEnabled ? drawer.GetContentAlpha() : drawer.GetContentAlpha() * disabledOpacity / 255;
    const auto hue = static_cast<std::uint8_t>(255 * index / 8);
    const NColor pastel = NColor::FromHSV({hue, saturation, brightness}).Faded(alpha);
    const NColor dark = NColor::FromHSV({hue, saturation, darkness});
    if (band.isEnabled && HasWidth(band)) PaintHandles(drawer, band, pastel.Faded(handleOpacity));

    const NPoint center = GetPixel(band);
    const int radius = GetRadius();
    drawer.FillCircle(center, radius, dark.Faded(alpha));
    drawer.FillCircle(center, radius - Scale(1), pastel);
    const NRect square = {center.x - radius, center.y - radius, center.x + radius, center.y + radius};
    drawer.AlignedTextOut(drawer.GetStdFont(NStdFont::Bold), square, NString::FromInteger(index + 1),
                          NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine, dark);
}

void NBandPointGraph::PaintHandles(NDrawer& drawer, const NEqualizerBand& band, NColor handleColor) const {
    const auto [x, y] = GetPixel(band);
    const int start = GetRadius();
    const int end = start + Scale(handleStart + static_cast<int>(band.width * handleLength));
    const int half = Scale(3) / 2;  // of the width of both strokes
    drawer.FillRectangle({x - end + half + 1, y - half, x - start, y + half}, handleColor);
    drawer.FillRectangle({x + start, y - half, x + end - half - 1, y + half}, handleColor);
    for (const int place : {x - end, x + end})
        drawer.FillRectangle({place - half, y - Scale(3), place + half, y + Scale(3)}, handleColor);
}

NString NBandPointGraph::GetHint() const {
    if (!dragged_.part) return {};
    const NEqualizerBand& band = GetBand(dragged_.band);
    if (dragged_.part == Target::Width) return "Q\n" + NString::FromDouble(band.Q(), 2);
    return NFormatFrequencyLog(band.x) + "\n" + NFormatGain(band.y);
}

// Input

bool NBandPointGraph::ProcessEvent(const NSystemEvent& event) {
    if (!event.IsMouse() || !GetEditor().GetClientRectangle().Contains(event.position)) return false;
    switch (event.type) {
        case NSystemEvent::LeftDoubleClick:
            return ProcessDoubleClick(event.position);
        case NSystemEvent::RightDown:
            rightPressed_ = FindTarget(event.position);
            return rightPressed_.part != Target::None;
        case NSystemEvent::RightUp:
            return ProcessRightClick(event.position);
        case NSystemEvent::MouseWheel:
            return ProcessWheel(event);
        default:
            return false;
    }
}

void NBandPointGraph::EditBand(int index, const std::function<void(NEqualizerBand&)>& change) {
    source_.Edit([&](NEqualizer& equalizer) { change(equalizer.bands[index]); });
    GetEditor().Invalidate();
    GetEditor().PostNotify();
}

bool NBandPointGraph::BeginDrag(const NSystemEvent& event) {
    dragged_ = event.Button() == 0 ? FindTarget(event.position) : Target();
    if (!dragged_.part) return false;
    lastMouse_ = event.position;
    holdsLeftHandle_ = event.position.x < GetPixel(GetBand(dragged_.band)).x;
    if (dragged_.part == Target::Width) GetEditor().HoldPointer(event.position);
    source_.Edit([&](NEqualizer& equalizer) { equalizer.selectedBand = dragged_.band; });
    return true;
}

void NBandPointGraph::EndDrag() {
    dragged_ = {};
    source_.Edit([](NEqualizer& equalizer) { equalizer.selectedBand = -1; });
}

void NBandPointGraph::Drag(const NSystemEvent& event) {
    EditBand(dragged_.band, [&](NEqualizerBand& band) {
        if (dragged_.part == Target::Point) {
            DragPoint(band, event);
        } else {
            DragWidth(band, event);
        }
    });
    lastMouse_ = event.position;
}

void NBandPointGraph::DragWidth(NEqualizerBand& band, const NSystemEvent& event) const {
    const int way = event.position.x - lastMouse_.x;
    const double step = event.Holds(NInputState::Control) ? 0.0005 : 0.005;
    band.width = std::clamp(band.width + (holdsLeftHandle_ ? -way : way) * step, 0.0, 1.0);
}

/** Control makes it slow. Shift keeps the frequency, and Alt the gain. */
void NBandPointGraph::DragPoint(NEqualizerBand& band, const NSystemEvent& event) const {
    const auto& [first, last] = GetRange();
    NPointF target = GetMapping().ToValue(event.position);
    if (event.Holds(NInputState::Control)) {
        constexpr double shareOfPixel = 0.0005;  // of the range
        const NPoint way = event.position - lastMouse_;
        target.x = band.x + way.x * shareOfPixel * (last.x - first.x);
        target.y = band.y - way.y * shareOfPixel * (last.y - first.y);
    }
    if (!event.Holds(NInputState::Shift)) band.x = std::clamp(target.x, first.x, last.x);
    if (!event.Holds(NInputState::Alt)) band.y = std::clamp(target.y, first.y, last.y);
}

/** Switches a band, resets a width, or brings the nearest band that is off to an empty place, to be dragged
 * on. */
bool NBandPointGraph::ProcessDoubleClick(NPoint position) {
    const Target target = FindTarget(position);
    if (target.part == Target::Point) {
        EditBand(target.band, [](NEqualizerBand& band) { band.isEnabled = !band.isEnabled; });
        return true;
    }
    if (target.part == Target::Width) {
        EditBand(target.band, [](NEqualizerBand& band) { band.width = NEqualizerBand().width; });
        return true;
    }

    const auto [x, y] = GetMapping().ToValue(position);
    int nearest = -1;
    double least = HUGE_VAL;
    for (int index = 0; index < NEqualizer::bandCount; ++index) {
        const double distance = std::hypot(GetBand(index).x - x, GetBand(index).y - y);
        if (GetBand(index).isEnabled || distance >= least) continue;
        nearest = index;
        least = distance;
    }
    if (nearest >= 0) EditBand(nearest, [&](NEqualizerBand& band) { band = {.x = x, .y = y}; });
    return false;
}

bool NBandPointGraph::ProcessRightClick(NPoint position) {
    if (!rightPressed_.part) return false;
    const Target target = std::exchange(rightPressed_, {});
    if (FindTarget(position) != target) return true;
    if (target.part == Target::Point) {
        OnSettings.Post({.source = this, .item = target.band});
    } else {
        EditBand(target.band, [](NEqualizerBand& band) { band.width = NEqualizerBand().width; });
    }
    return true;
}

bool NBandPointGraph::ProcessWheel(const NSystemEvent& event) {
    const Target target = FindTarget(event.position);
    if (target.part != Target::Point || !HasWidth(GetBand(target.band))) return false;
    const double step = event.Holds(NInputState::Control) ? 0.0005 : 0.025;
    EditBand(target.band, [&](NEqualizerBand& band) {
        band.width = std::clamp(band.width + NWheelSteps(event) * step, 0.0, 1.0);
    });
    return true;
}

std::optional<NStdCursor> NBandPointGraph::GetCursor(NPoint position) const {
    if (dragged_.part == Target::Width) return NStdCursor::Hollow;
    const Target target = dragged_.part ? dragged_ : FindTarget(position);
    if (target.part == Target::Point) return NStdCursor::Move;
    if (target.part == Target::Width) return NStdCursor::ArrowLeftRight;
    return {};
}

std::span<const char* const> NBandPointGraph::GetHelpItems() const {
    static constexpr const char* items[] = {
        "<control>Left mouse button</control> can be used to drag a <i>point</i> or <i>point width</i>. "
        "Hold <control>Ctrl</control> for more accuracy. Hold <control>Shift</control> to keep X "
        "coordinate and move just with Y. Hold <control>Alt</control> to keep Y coordinate and move just "
        "with X.",
        "<control>Left mouse button double-click</control> enables or disables the point.",
        "<control>Mouse wheel</control> modifies a <i>point width</i>. Hold <control>Ctrl</control> for more "
        "accuracy.",
        "<control>Right mouse button</control> can be used to change filter type of a band."};
    return items;
}
