#include "audiogui/NBandPointGraph.h"

#include "gui/core/NStyle.h"
#include "gui/draw/NDrawer.h"
#include "gui/graphs/NGraphEditor.h"

static constexpr int handleLength = 40;  // of the highest value, more than that of the lowest one
static constexpr int handleStart = 10;   // of the lowest one, from the edge of the point

int NBandPointGraph::Scale(int length) const { return GetEditor().GetStyle().Scale(length); }

NEqualizerBand NBandPointGraph::GetBand(int index) const {
    if (dragged_.part && index == dragged_.band) return held_;
    return source_.Read([index](const NEqualizer& equalizer) { return equalizer.bands[index]; });
}

NPoint NBandPointGraph::GetPixel(const NEqualizerBand& band) const {
    return GetMapping().ToNearestPixel({band.x, band.y});
}

/** Bands that are on go first, and the points of all before their handles. */
NBandPointGraph::Target NBandPointGraph::FindTarget(NPoint position) const {
    const int radius = GetRadius(), reach = radius + Scale(handleStart + handleLength);
    Target disabledPoint, width, dynamicGain;
    for (int index = 0; index < NEqualizer::bandCount; ++index) {
        const NEqualizerBand band = GetBand(index);
        const NPoint way = position - GetPixel(band);
        const int x = std::abs(way.x), y = std::abs(way.y);
        const bool isPoint = x <= radius && y <= radius;
        if (isPoint && band.isEnabled) return {Target::Point, index};
        if (isPoint) disabledPoint = {Target::Point, index};
        if (!band.isEnabled) continue;
        if (band.HasWidth() && x <= reach && y <= radius && !width.part) width = {Target::Width, index};
        if (HasDynamicGain(band) && x <= radius && y <= reach && !dynamicGain.part)
            dynamicGain = {Target::DynamicGain, index};
    }
    if (disabledPoint.part) return disabledPoint;
    return width.part ? width : dynamicGain;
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
    const NEqualizerBand band = GetBand(index);
    const int alpha =
        band.isEnabled ? drawer.GetContentAlpha() : drawer.GetContentAlpha() * disabledOpacity / 255;
    const auto hue = static_cast<std::uint8_t>(255 * index / 8);
    const NColor pastel = NColor::FromHSV({hue, saturation, brightness}).Faded(alpha);
    const NColor dark = NColor::FromHSV({hue, saturation, darkness});
    if (band.isEnabled) PaintHandles(drawer, band, pastel.Faded(handleOpacity));

    const NPoint center = GetPixel(band);
    const int radius = GetRadius();
    drawer.FillCircle(center, radius, dark.Faded(alpha));
    drawer.FillCircle(center, radius - Scale(1), pastel);
    const NRect square = {center.x - radius, center.y - radius, center.x + radius, center.y + radius};
    drawer.AlignedTextOut(drawer.GetStdFont(NStdFont::Bold), square, NString::FromInteger(index + 1),
                          NTextAlignment::Center | NTextAlignment::Middle | NTextAlignment::SingleLine, dark);
}

void NBandPointGraph::PaintHandles(NDrawer& drawer, const NEqualizerBand& band, NColor handleColor) const {
    const NPoint center = GetPixel(band);
    const auto getLength = [this](double share) {
        return GetRadius() + Scale(handleStart + static_cast<int>(share * handleLength));
    };
    if (band.HasWidth()) {
        const int length = getLength(band.width);
        PaintHandle(drawer, center, NAxis::X, -length, handleColor);
        PaintHandle(drawer, center, NAxis::X, length, handleColor);
    }
    if (!HasDynamicGain(band)) return;
    constexpr double smallest = 0.05;  // that shows a direction
    const int length = getLength(std::abs(band.dynamicGain) / NEqualizerBand::highestDynamicGain);
    if (band.dynamicGain > -smallest) PaintHandle(drawer, center, NAxis::Y, -length, handleColor);
    if (band.dynamicGain < smallest) PaintHandle(drawer, center, NAxis::Y, length, handleColor);
}

/** A bar with a tick at its end. With a length below 0 it goes to the left, or up. */
void NBandPointGraph::PaintHandle(NDrawer& drawer, NPoint center, NAxis axis, int length,
                                  NColor handleColor) const {
    const auto paint = [&](int from, int to, int halfThickness) {
        NRect stroke = {center.x - halfThickness, center.y - halfThickness, center.x + halfThickness,
                        center.y + halfThickness};
        Start(stroke, axis) = Along(center, axis) + std::min(from, to);
        End(stroke, axis) = Along(center, axis) + std::max(from, to);
        drawer.FillRectangle(stroke, handleColor);
    };
    const int half = Scale(3) / 2, side = length < 0 ? -1 : 1;
    paint(side * GetRadius(), length - side * (half + 1), half);
    paint(length - half, length + half, Scale(3));
}

NString NBandPointGraph::GetHint() const {
    if (!dragged_.part) return {};
    const NEqualizerBand band = GetBand(dragged_.band);
    if (dragged_.part == Target::Width) return "Q\n" + NString::FromDouble(band.Q(), 2);
    if (dragged_.part == Target::DynamicGain) return "Dynamic gain\n" + NFormatGain(band.dynamicGain);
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
    const Target target = event.Button() == 0 ? FindTarget(event.position) : Target();
    if (!target.part) return false;
    held_ = GetBand(target.band);
    dragged_ = target;
    lastMouse_ = event.position;
    holdsLeftHandle_ = event.position.x < GetPixel(held_).x;
    if (dragged_.part != Target::Point) GetEditor().HoldPointer(event.position);
    source_.Edit([&](NEqualizer& equalizer) { equalizer.selectedBand = dragged_.band; });
    return true;
}

void NBandPointGraph::EndDrag() {
    if (tellsAtRelease) TellDragged();
    dragged_ = {};
    source_.Edit([](NEqualizer& equalizer) { equalizer.selectedBand = -1; });
}

void NBandPointGraph::Drag(const NSystemEvent& event) {
    DragPart(held_, event);
    lastMouse_ = event.position;
    if (!tellsAtRelease) TellDragged();
}

/** Leaves the other settings of the band to whoever moves them meanwhile. */
void NBandPointGraph::TellDragged() {
    EditBand(dragged_.band, [this](NEqualizerBand& band) {
        if (dragged_.part == Target::Width) {
            band.width = held_.width;
        } else if (dragged_.part == Target::DynamicGain) {
            band.dynamicGain = held_.dynamicGain;
        } else {
            band.x = held_.x;
            band.y = held_.y;
        }
    });
}

void NBandPointGraph::DragPart(NEqualizerBand& band, const NSystemEvent& event) const {
    if (dragged_.part == Target::Point) return DragPoint(band, event);
    const NPoint way = event.position - lastMouse_;
    const double step = event.Holds(NInputState::Control) ? 0.0005 : 0.005;  // for a pixel, of the range
    if (dragged_.part == Target::Width) {
        band.width = std::clamp(band.width + (holdsLeftHandle_ ? -way.x : way.x) * step, 0.0, 1.0);
    } else {
        const double gain = band.dynamicGain - way.y * step * 2 * NEqualizerBand::highestDynamicGain;
        band.dynamicGain =
            std::clamp(gain, -NEqualizerBand::highestDynamicGain, NEqualizerBand::highestDynamicGain);
    }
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

/** In an empty place the event is not used up: the press drags the band that it has brought there. */
bool NBandPointGraph::ProcessDoubleClick(NPoint position) {
    const Target target = FindTarget(position);
    if (target.part == Target::None) {
        BringBand(position);
        return false;
    }
    if (target.part == Target::Point) {
        EditBand(target.band, [](NEqualizerBand& band) { band.isEnabled = !band.isEnabled; });
    } else {
        ResetHandle(target);
    }
    return true;
}

/** Switches on the nearest band that is off, and moves it there. */
void NBandPointGraph::BringBand(NPoint position) {
    const auto& [first, last] = GetRange();
    const NPointF place = GetMapping().ToValue(position);
    const double x = std::clamp(place.x, first.x, last.x), y = std::clamp(place.y, first.y, last.y);
    int nearest = -1;
    double least = HUGE_VAL;
    for (int index = 0; index < NEqualizer::bandCount; ++index) {
        const NEqualizerBand band = GetBand(index);
        const double distance = std::hypot(band.x - x, band.y - y);
        if (band.isEnabled || distance >= least) continue;
        nearest = index;
        least = distance;
    }
    if (nearest >= 0) EditBand(nearest, [&](NEqualizerBand& band) { band = {.x = x, .y = y}; });
}

bool NBandPointGraph::ProcessRightClick(NPoint position) {
    if (!rightPressed_.part) return false;
    const Target target = std::exchange(rightPressed_, {});
    if (FindTarget(position) != target) return true;
    if (target.part == Target::Point) {
        OnSettings.Post({.source = this, .item = target.band});
    } else {
        ResetHandle(target);
    }
    return true;
}

void NBandPointGraph::ResetHandle(const Target& handle) {
    const auto setting = handle.part == Target::Width ? &NEqualizerBand::width : &NEqualizerBand::dynamicGain;
    EditBand(handle.band, [&](NEqualizerBand& band) { band.*setting = NEqualizerBand().*setting; });
}

bool NBandPointGraph::ProcessWheel(const NSystemEvent& event) {
    const Target target = FindTarget(event.position);
    if (target.part != Target::Point || !GetBand(target.band).HasWidth()) return false;
    const double step = event.Holds(NInputState::Control) ? 0.0005 : 0.025;
    EditBand(target.band, [&](NEqualizerBand& band) {
        band.width = std::clamp(band.width + NWheelSteps(event) * step, 0.0, 1.0);
    });
    return true;
}

std::optional<NStdCursor> NBandPointGraph::GetCursor(NPoint position) const {
    if (dragged_.part) return dragged_.part == Target::Point ? NStdCursor::Move : NStdCursor::Hollow;
    switch (FindTarget(position).part) {
        case Target::Point:
            return NStdCursor::Move;
        case Target::Width:
            return NStdCursor::ArrowLeftRight;
        case Target::DynamicGain:
            return NStdCursor::ArrowUpDown;
        default:
            return {};
    }
}

std::span<const NString> NBandPointGraph::GetHelpItems() const {
    static constexpr NString items[] = {
        "<control>Left mouse button</control> drags a <i>point</i> or its <i>width</i>. While you drag, hold "
        "<control>Ctrl</control> for more accuracy, <control>Shift</control> to move only up and down, or "
        "<control>Alt</control> to move only left and right.",
        "<control>Double-click with the left mouse button</control> enables or disables the point.",
        "<control>Mouse wheel</control> changes the <i>width of a point</i>. Hold <control>Ctrl</control> "
        "for more accuracy.",
        "<control>Right mouse button</control> can be used to change filter type of a band."};
    return items;
}
