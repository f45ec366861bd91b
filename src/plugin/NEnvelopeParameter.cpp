#include "plugin/NEnvelopeParameter.h"

#include <algorithm>

#include "core/NFormat.h"
#include "dsp/NEnvelope.h"

using Point = NEnvelope::ControlPoint;

static double GetX(const NEnvelope& envelope, const Point& point) {
    return (point.x - envelope.minX) / (envelope.maxX - envelope.minX);
}

/** A point stays between its neighbours. */
static void SetX(NEnvelope& envelope, Point& point, double position) {
    constexpr double gap = 1e-10;
    if (point.flags & Point::FixesX) return;
    point.x = envelope.minX + position * (envelope.maxX - envelope.minX);
    if (&point != &envelope.points.front()) point.x = std::max(point.x, (&point - 1)->x + gap);
    if (&point != &envelope.points.back()) point.x = std::min(point.x, (&point + 1)->x - gap);
    envelope.ClampPoints();
}

static double GetY(const NEnvelope& envelope, const Point& point) {
    return (point.y - envelope.minY) / (envelope.maxY - envelope.minY);
}

static void SetY(NEnvelope& envelope, Point& point, double position) {
    if (!(point.flags & Point::FixesY)) point.y = envelope.minY + position * (envelope.maxY - envelope.minY);
}

/** What a host may change of each point. */
struct Component {
    NString name;
    double minimum;
    double (*get)(const NEnvelope& envelope, const Point& point);
    void (*set)(NEnvelope& envelope, Point& point, double value);
};
static constexpr Component components[] = {
    {"Point {0} X", 0, GetX, SetX},
    {"Point {0} Y", 0, GetY, SetY},
    {"Point {0} curvature", -1, [](const NEnvelope&, const Point& point) { return point.curvature; },
     [](NEnvelope&, Point& point, double value) { point.curvature = value; }},
    {"Point {0} smoothness", 0, [](const NEnvelope&, const Point& point) { return point.smoothX1; },
     [](NEnvelope&, Point& point, double value) { point.smoothX1 = point.smoothX2 = value; }},
};

/** The point may be gone by the time that a host asks for it. */
static NSpecialParameter::Setting MakeSetting(NEnvelope& envelope, std::size_t index,
                                              const Component& component) {
    const auto get = [&envelope, &component, index] {
        const bool isThere = index < envelope.points.size();
        return isThere ? component.get(envelope, envelope.points[index]) : NAN;
    };
    const auto set = [&envelope, &component, index](double value) {
        const bool isThere = index < envelope.points.size();
        if (!isThere || envelope.points[index].Has(Point::IsLocked)) return;
        component.set(envelope, envelope.points[index], value);
    };
    NParameterDescription description;
    description.name = NFormatText(component.name, index + 1);
    description.minimum = component.minimum;
    description.unit = &NPercentUnit;
    return {std::move(description), get, set};
}

NSpecialParameter NMakeEnvelopeParameter(NString name, NEnvelope& envelope) {
    constexpr std::size_t pointCount = 5;
    NSpecialParameter parameter{.name = std::move(name)};
    for (std::size_t index = 0; index < pointCount; ++index)
        for (const Component& component : components)
            parameter.settings.push_back(MakeSetting(envelope, index, component));
    return parameter;
}
