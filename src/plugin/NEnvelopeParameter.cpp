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

static constexpr struct {
    NString name;
    double minimum;
    double (*get)(const NEnvelope& envelope, const Point& point);
    void (*set)(NEnvelope& envelope, Point& point, double value);
} components[] = {
    {"Point {0} X", 0, GetX, SetX},
    {"Point {0} Y", 0, GetY, SetY},
    {"Point {0} curvature", -1, [](const NEnvelope&, const Point& point) { return point.curvature; },
     [](NEnvelope&, Point& point, double value) { point.curvature = value; }},
    {"Point {0} smoothness", 0, [](const NEnvelope&, const Point& point) { return point.smoothX1; },
     [](NEnvelope&, Point& point, double value) { point.smoothX1 = point.smoothX2 = value; }},
};

NSpecialParameter NMakeEnvelopeParameter(NString name, NEnvelope& envelope) {
    constexpr std::size_t pointCount = 5;
    NSpecialParameter parameter{.name = std::move(name)};
    for (std::size_t index = 0; index < pointCount; ++index) {
        for (const auto& component : components) {
            const auto get = [&envelope, &component, index] {
                const bool isThere = index < envelope.points.size();
                return isThere ? component.get(envelope, envelope.points[index]) : NAN;
            };
            const auto set = [&envelope, &component, index](double value) {
                if (index >= envelope.points.size() || (envelope.points[index].flags & Point::IsLocked))
                    return;
                component.set(envelope, envelope.points[index], value);
            };
            NParameterDescription description;
            description.name = NFormatText(component.name, index + 1);
            description.minimum = component.minimum;
            description.unit = &NPercentUnit;
            parameter.settings.push_back({std::move(description), get, set});
        }
    }
    return parameter;
}
