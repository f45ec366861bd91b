#include "dsp/NEnvelope.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <tuple>

#include "core/NFormat.h"
#include "core/NRandom.h"
#include "core/NRound.h"
#include "dsp/NEnvelopeComputer.h"

using Type = NEnvelopePointType;

int NCountRepeats(double curvature) {
    return std::max(1, static_cast<int>(NRound(curvature * curvature * 64)));
}

bool NEnvelope::ControlPoint::HasNoCurvature() const {
    constexpr double least = 1e-20;
    const bool isBentInX = type == Type::Free1 && std::abs(curvatureX) >= least;
    const bool isBent = NUsesCurvature(type) && std::abs(curvature) >= least;
    return !isBentInX && !isBent;
}

NString NEnvelope::ControlPoint::GetShapeText() const {
    const auto percentage = [](double share) { return static_cast<int>(NRound(share * 100)); };
    const auto count = [this](const NString& one, const NString& many) {
        const int repeats = NCountRepeats(curvature);
        return repeats == 1 ? one : NFormatText("{0} {1}", repeats, many);
    };
    switch (type) {
        case Type::Mode1:
        case Type::Mode2:
        case Type::Mode3:
        case Type::Double1:
            return NFormatText("{0}%", percentage(curvature));
        case Type::Free1:
            return NFormatText("{0}% x {1}%", percentage(curvatureX), percentage(curvature));
        case Type::Stairs:
            return count("1 stair", "stairs");
        case Type::Pulses:
            return count("1 pulse", "pulses");
        case Type::Saw:
            return count("1 tooth", "teeth");
        case Type::Triangles:
            return count("1 triangle", "triangles");
        case Type::Sines:
            return count("1 wave", "waves");
        case Type::Smooth1:
        case Type::Smooth2:
            break;
    }
    return {};
}

void NEnvelope::AddBoundaryPoints(double yAtStart, double yAtEnd) {
    constexpr std::uint8_t flags = ControlPoint().flags | ControlPoint::FixesX;
    points.push_back({.x = minX, .y = yAtStart, .flags = flags});
    points.push_back({.x = maxX, .y = yAtEnd, .flags = flags});
}

/** Insertion sort: it allocates nothing, as sound may be waiting, and the points are mostly in order. */
void NEnvelope::SortPoints() {
    const auto isFirst = [](const ControlPoint& point) {
        constexpr int both = ControlPoint::FixesX | ControlPoint::FixesY;
        return (point.flags & both) == both;
    };
    const auto comesBefore = [=](const ControlPoint& a, const ControlPoint& b) {
        return a.x != b.x ? a.x < b.x : isFirst(a) && !isFirst(b);
    };
    for (auto next = points.begin(); next != points.end(); ++next)
        std::rotate(std::upper_bound(points.begin(), next, *next, comesBefore), next, next + 1);
}

void NEnvelope::ClampPoints() {
    for (ControlPoint& point : points) {
        point.x = std::clamp(point.x, minX, maxX);
        point.y = std::clamp(point.y, minY, maxY);
    }
    SortPoints();

    // Crowded points give way: first to the left, and where there is no room to the right.
    constexpr double gap = 1e-10;
    for (std::size_t i = points.size(); i-- > 1;)
        if (points[i - 1].CanMoveX()) points[i - 1].x = std::min(points[i - 1].x, points[i].x - gap);
    for (double least = minX; ControlPoint & point : points) {
        if (point.CanMoveX()) point.x = std::min(std::max(point.x, least), maxX);
        least = point.x + gap;
    }
    SortPoints();
}

std::vector<int> NEnvelope::GetSelected() const {
    std::vector<int> indices;
    for (int index = 0; index < std::ssize(points); ++index)
        if (points[index].Has(ControlPoint::IsSelected)) indices.push_back(index);
    return indices;
}

NPointF NEnvelope::Move(std::span<const int> indices, NPointF way) {
    for (const int index : indices) {
        const ControlPoint& point = points[index];
        if (point.CanMoveX()) way.x = std::clamp(way.x, minX - point.x, maxX - point.x);
        if (point.CanMoveY()) way.y = std::clamp(way.y, minY - point.y, maxY - point.y);
    }
    for (const int index : indices) {
        ControlPoint& point = points[index];
        if (point.CanMoveX()) point.x += way.x;
        if (point.CanMoveY()) point.y += way.y;
    }
    return way;
}

void NEnvelope::Distribute(std::span<const int> indices) {
    if (indices.size() < 3) return;
    const double first = points[indices.front()].x;
    const double last = points[indices.back()].x;
    const auto gapCount = static_cast<double>(indices.size() - 1);
    for (std::size_t i = 1; i + 1 < indices.size(); ++i) {
        ControlPoint& point = points[indices[i]];
        if (point.CanMoveX()) point.x = std::lerp(first, last, static_cast<double>(i) / gapCount);
    }
}

void NEnvelope::Randomize(std::span<const int> indices) {
    const double most = (maxY - minY) / 10;
    for (const int index : indices)
        if (points[index].CanMoveY()) points[index].y += NRandomState().DrawSigned() * most;
}

void NEnvelope::Remove(std::span<const int> indices, int fewest) {
    for (std::size_t i = indices.size(); i-- > 0 && std::ssize(points) > fewest;)
        if (points[indices[i]].CanBeRemoved()) points.erase(points.begin() + indices[i]);
}

int NEnvelope::Insert(NPointF place) {
    ControlPoint point{.x = std::clamp(place.x, minX, maxX), .y = std::clamp(place.y, minY, maxY)};
    const auto next = std::ranges::upper_bound(points, point.x, {}, &ControlPoint::x);
    const auto index = static_cast<int>(next - points.begin());
    if (!points.empty()) {
        const ControlPoint& model = points[std::max(index - 1, 0)];
        point.type = model.type;
        point.smoothingType = model.smoothingType;
        point.flags = model.flags & (ControlPoint::LocksSides | ControlPoint::IsProportional);
    }
    points.insert(next, point);
    return index;
}

void NEnvelope::SetSteps(std::span<const float> levels) {
    points.clear();
    for (const float level : levels) {
        const double place = static_cast<double>(points.size()) / static_cast<double>(levels.size());
        points.push_back({.x = std::lerp(minX, maxX, place), .y = level, .type = Type::Stairs});
    }
}

std::pair<double, double> NEnvelope::GetCornerRoom(std::span<const ControlPoint> points, std::size_t index) {
    constexpr double endless = std::numeric_limits<double>::infinity();
    const ControlPoint& point = points[index];
    const double left = index > 0 ? (point.x - points[index - 1].x) / 2 : endless;
    const double right = index + 1 < points.size() ? (points[index + 1].x - point.x) / 2 : endless;
    const bool isEnd = std::isinf(left) || std::isinf(right);
    if (!isEnd && !point.Has(ControlPoint::IsProportional)) return {left, right};
    return {std::min(left, right), std::min(left, right)};
}

double NEnvelope::GetValueAt(double x) const {
    NEnvelopeComputer computer;
    computer.Prepare(*this);
    return computer.GetValue(x);
}

/** Files may hold anything. */
static void RepairRange(double& minimum, double& maximum) {
    std::tie(minimum, maximum) = std::minmax({minimum, maximum});
    const double width = maximum - minimum;
    if (std::isfinite(width) && width > 0) return;
    minimum = 0;
    maximum = 1;
}

void NEnvelope::Store(const NXMLStoreContext& context) {
    context.Store("DrawingMode", isInDrawingMode, false);
    context.Store("SnapToGridX", snapsToGridX, false);
    context.Store("SnapToGridY", snapsToGridY, false);
    context.Store("OverrideUnitsX", unitsX, 0);
    context.Store("OverrideUnitsY", unitsY, 0);
    if (storesRanges) {
        context.Store("MinX", minX, 0);
        context.Store("MaxX", maxX, 1);
        context.Store("MinY", minY, 0);
        context.Store("MaxY", maxY, 1);
        RepairRange(minX, maxX);
        RepairRange(minY, maxY);
    }

    const NString pointName = "Point";
    if (context.isStoring)
        context.item.DeleteSubItemsNamed(pointName);
    else
        points.clear();
    StorePoints(context, pointName);
    if (!context.isStoring) ClampPoints();
}

void NEnvelope::StorePoints(const NXMLStoreContext& context, const NString& itemName) {
    if (context.isStoring) {
        for (ControlPoint& point : points) point.Store(NSaveTo(context.item.AddSubItem(itemName)));
        return;
    }
    for (NXMLItem& item : context.item.SubItems(itemName)) points.emplace_back().Store(NLoadFrom(item));
}

void NEnvelope::ControlPoint::Store(const NXMLStoreContext& context) {
    context.Store("x", x, 0);
    context.Store("y", y, 0);
    context.Store("c", curvature, 0);
    context.Store("cx", curvatureX, 0);
    curvature = std::clamp(curvature, -1.0, 1.0);
    curvatureX = std::clamp(curvatureX, -1.0, 1.0);
    context.Store("Type", type, curvature == 0 ? Type::Mode2 : Type::Mode3);

    // Older files have "fixed" in place of the flags.
    constexpr std::uint8_t flagsOfOlderFiles = LocksSides | IsProportional;
    if (!context.isStoring && !context.item.FindAttribute("Flags")) {
        context.Store("fixed", flags, 0);
        flags |= flagsOfOlderFiles;
    }
    context.Store("Flags", flags);

    context.Store("SmoothingType", smoothingType, NEnvelopeSmoothingType::Mode1);
    context.Store("SmoothX1", smoothX1, 0);
    if (flags & LocksSides)
        smoothX2 = smoothX1;
    else
        context.Store("SmoothX2", smoothX2, 0);
    smoothX1 = std::clamp(smoothX1, 0.0, 1.0);
    smoothX2 = std::clamp(smoothX2, 0.0, 1.0);
}
