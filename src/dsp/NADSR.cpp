#include "dsp/NADSR.h"

#include <algorithm>

using Point = NEnvelope::ControlPoint;

static constexpr double sustainTime = 0.05;

void NADSR::Update() {
    if (usesOwnShapes) {
        Join();
    } else {
        Build();
    }
    computer_.Prepare(envelope_);
}

void NADSR::Build() {
    envelope_.points.clear();
    const auto add = [this](double seconds, double level, double shape, double smoothBefore = 0,
                            double smoothAfter = 0) {
        envelope_.points.push_back({.x = seconds * timeScale,
                                    .y = level,
                                    .curvature = shape,
                                    .flags = 0,
                                    .smoothX1 = smoothBefore,
                                    .smoothX2 = smoothAfter});
    };
    const double attackEnd = delay + attack, decayStart = attackEnd + hold, decayEnd = decayStart + decay,
                 releaseStart = decayEnd + sustainTime, end = releaseStart + release;

    add(0, 0, -attackShape);
    if (delay > 0) add(delay, 0, -attackShape, smoothing, smoothing);
    add(attackEnd, 1, decayShape, smoothing, smoothing);
    if (hold > 0) add(decayStart, 1, decayShape, smoothing, smoothing);
    if (sustain != 1) add(decayEnd, sustain, 0, smoothing);
    add(releaseStart, sustain, releaseShape);
    add(end, 0, 0);
    envelope_.maxX = end * timeScale;
}

/** Spreads what follows the first point over the range. */
static void Spread(std::vector<Point>& points, double minimum, double maximum) {
    if (points.empty()) return;
    const auto [lowest, highest] = std::ranges::minmax(points, {}, &Point::y);
    const double from = lowest.y, span = highest.y - lowest.y;
    if (span <= 1e-20) return;
    for (Point& point : std::span(points).subspan(1))
        point.y = (minimum - from + point.y) * (maximum - minimum) / span;
}

void NADSR::Join() {
    const double attackEnd = attack * timeScale, releaseStart = attackEnd + sustainTime * timeScale;
    envelope_ = attackCurve;
    for (Point& point : envelope_.points) point.x *= attackEnd;

    // The release begins where the attack has ended.
    std::vector<Point> ending = releaseCurve.points;
    const bool canMeet = !ending.empty() && !envelope_.points.empty() && std::abs(ending[0].y) >= 1e-50;
    const double factor = canMeet ? envelope_.points.back().y / ending[0].y : 1;
    for (Point& point : ending) {
        point.x = releaseStart + point.x * release * timeScale;
        point.y *= factor;
    }
    Spread(ending, releaseCurve.minY * factor, releaseCurve.maxY * factor);
    envelope_.points.insert(envelope_.points.end(), ending.begin(), ending.end());
    envelope_.maxX = releaseStart + release * timeScale;
    envelope_.ClampPoints();
}
