#include "dsp/NEnvelopeComputer.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/NException.h"
#include "vector/VectorLoop.h"
#include "vector/VectorReductions.h"

using Type = NEnvelopePointType;

static constexpr double endless = std::numeric_limits<double>::infinity();

// The shapes

double NEnvelopeComputer::Exponential::operator()(double u) const {
    const double rest = std::max(0.0, 1 - std::pow(u, exponent));
    return start + height * (1 - std::pow(rest, 1 / exponent));
}

double NEnvelopeComputer::Bezier::operator()(double u) const {
    // u = 2 controlX t + (1 - 2 controlX) t^2, solved for t in the way that has no division by 0.
    const double root = std::sqrt(std::max(0.0, controlX * controlX + (1 - 2 * controlX) * u));
    const double t = u / std::max(controlX + root, 1e-100);
    return start + t * (2 * (controlY - start) + t * (start - 2 * controlY + end));
}

double NEnvelopeComputer::Repeating::operator()(double u) const {
    const double phase = u * repeats, whole = std::floor(phase);
    switch (type) {
        case Type::Stairs:
            return start + height * whole / repeats;
        case Type::Pulses:
            return start + height * (whole - 2 * std::floor(whole / 2));
        case Type::Saw:
            return start + height * (phase - whole);
        case Type::Triangles:
            return start + height * (1 - std::abs(phase - 2 * std::floor(phase / 2) - 1));
        default:
            return start + height * (0.5 - 0.5 * std::cos(phase * std::numbers::pi));
    }
}

// The segments

double NEnvelopeComputer::Segment::GetValue(double x) const {
    return std::visit([u = (x - start) / length](const auto& shape) { return shape(u); }, curve);
}

double NEnvelopeComputer::Segment::GetSlope(double x, int side) const {
    const bool mayEndVertically =
        std::holds_alternative<Exponential>(curve) || std::holds_alternative<Bezier>(curve);
    const double margin = 0.01 * length;  // where a vertical end tells nothing of the course any longer
    if (mayEndVertically) x = std::clamp(x, start + margin, start + length - margin);
    const double step = side * 1e-6 * length;
    return (GetValue(x + 2 * step) - GetValue(x + step)) / step;
}

void NEnvelopeComputer::Prepare(const NEnvelope& envelope) {
    const std::vector<Point>& points = envelope.points;
    const double middle = (envelope.minY + envelope.maxY) / 2;
    const double steepest = 100 * (envelope.maxY - envelope.minY);

    segments_.reserve(std::max<std::size_t>(16, 2 * points.size() + 1));  // each corner may add one
    segments_.clear();
    index_ = 0;
    AddLevel(points.empty() ? middle : points.front().y, points.empty() ? endless : points.front().x);
    for (std::size_t i = 1; i < points.size(); ++i) AddSegment(points[i - 1], points[i]);
    AddLevel(points.empty() ? middle : points.back().y, endless);

    for (std::size_t i = 1; i < points.size(); ++i) ConnectSmoothly(points, i, steepest);
    for (std::size_t i = points.size(); i-- > 0;) RoundCorner(points, i);
    FindSilence();
}

void NEnvelopeComputer::AddLevel(double y, double end) { segments_.push_back({0, 1, end, Polynomial{y}}); }

/** The way to or from the point has no length: the curve jumps. */
static bool IsAtJump(double x, double neighbour) { return std::abs(neighbour - x) <= 1e-8; }

void NEnvelopeComputer::AddSegment(const Point& from, const Point& to) {
    AddLevel(from.y, to.x);
    if (IsAtJump(from.x, to.x)) return;
    Segment& segment = segments_.back();
    segment.start = from.x;
    segment.length = to.x - from.x;
    segment.curve = MakeCurve(from, to);
}

NEnvelopeComputer::Curve NEnvelopeComputer::MakeCurve(const Point& from, const Point& to) {
    if (from.y == to.y) return Polynomial{from.y};  // level, whatever its type

    const double c = from.curvature, height = to.y - from.y, middle = (from.y + to.y) / 2;
    const auto quartic = [](double start, double rise, double bend) {
        if (bend > 0) return Polynomial{start, rise * (1 - bend), 0, 0, rise * bend};
        return Polynomial{start, rise * (1 - 3 * bend), rise * 6 * bend, rise * -4 * bend, rise * bend};
    };
    const auto repeating = [&](double repeats, bool isUpsideDown) {
        return Repeating{from.type, isUpsideDown ? to.y : from.y, isUpsideDown ? -height : height, repeats};
    };
    const int repeats = NCountRepeats(c);
    switch (from.type) {
        case Type::Mode1:
            return Polynomial{from.y, height * (1 - c), height * c};
        case Type::Mode2:
            return quartic(from.y, height, c);
        case Type::Mode3:
            return Exponential{from.y, height, std::exp(3 * c)};
        case Type::Free1:
            return Bezier{from.y, to.y, (from.curvatureX + 1) / 2, from.y + height * (c + 1) / 2};
        case Type::Double1:
            return SCurve{quartic(from.y, height / 2, c), quartic(middle, height / 2, -c)};
        case Type::Smooth1:
        case Type::Smooth2:
            return Polynomial{from.y};  // until its neighbours are known
        case Type::Stairs:
            return repeating(repeats, false);
        case Type::Pulses:
            return repeating(2 * repeats, c > 0);
        case Type::Saw:
            return repeating(repeats, c < 0);
        case Type::Triangles:
        case Type::Sines:
            return repeating(2 * repeats - 1, c < 0);
    }
    throw NException("Invalid control point type.");
}

/** The mean slope of the ways to and from a point. Level at the ends, at jumps and at the lowest points. */
static double SlopeAt(const std::vector<NEnvelope::ControlPoint>& points, std::size_t index) {
    if (index == 0 || index + 1 == points.size()) return 0;
    const auto &before = points[index - 1], &point = points[index], &after = points[index + 1];
    if (before.x == point.x || point.x == after.x) return 0;
    if (point.y <= std::min(before.y, after.y)) return 0;
    return ((point.y - before.y) / (point.x - before.x) + (after.y - point.y) / (after.x - point.x)) / 2;
}

/** From one height to another, with the slopes at both ends for the whole length. */
NEnvelopeComputer::Polynomial NEnvelopeComputer::Connect(double start, double slope, double end,
                                                         double endSlope) {
    const double height = end - start;
    return {start, slope, 3 * height - 2 * slope - endSlope, slope + endSlope - 2 * height};
}

void NEnvelopeComputer::ConnectSmoothly(const std::vector<Point>& points, std::size_t index,
                                        double steepest) {
    const Point &from = points[index - 1], &to = points[index];
    const bool followsSegments = from.type == Type::Smooth1, followsPoints = from.type == Type::Smooth2;
    if ((!followsSegments && !followsPoints) || IsAtJump(from.x, to.x)) return;

    Segment& segment = segments_[index];
    double slope = SlopeAt(points, index - 1), endSlope = SlopeAt(points, index);
    if (followsSegments) {
        slope = segments_[index - 1].GetSlope(from.x, -1);
        endSlope = segments_[index + 1].GetSlope(to.x, 1);
    }
    slope = std::clamp(slope * segment.length, -steepest, steepest);
    endSlope = std::clamp(endSlope * segment.length, -steepest, steepest);
    segment.curve = Connect(from.y, slope, to.y, endSlope);
}

/** Puts a curve between the segments that meet at a point. */
void NEnvelopeComputer::RoundCorner(const std::vector<Point>& points, std::size_t index) {
    const Point& point = points[index];
    const double before = index > 0 ? points[index - 1].x : -endless;
    const double after = index + 1 < points.size() ? points[index + 1].x : endless;
    const bool isSharp = std::max(point.smoothX1, point.smoothX2) < 1e-5;
    if (isSharp || points.size() < 2 || IsAtJump(point.x, before) || IsAtJump(point.x, after)) return;

    const auto [left, right] = NEnvelope::GetCornerRoom(points, index);
    Segment &first = segments_[index], &second = segments_[index + 1];
    const double start = point.x - left * point.smoothX1;
    const double end = point.x + right * point.GetSmoothX2();
    const double length = end - start, startY = first.GetValue(start), endY = second.GetValue(end);
    constexpr double rounding = 1e-12;
    if (std::abs(startY - point.y) < rounding && std::abs(endY - point.y) < rounding) return;
    const double slope = first.GetSlope(start, -1), endSlope = second.GetSlope(end, 1);

    Segment corner{start, length, end, Connect(startY, slope * length, endY, endSlope * length)};
    const double crossing = (startY - endY + length * endSlope) / (endSlope - slope);  // of the tangents
    const bool doTangentsCross = crossing >= 1e-10 && crossing <= length - 1e-10;
    if (point.smoothingType == NEnvelopeSmoothingType::Mode1 && doTangentsCross)
        corner.curve = Bezier{startY, endY, crossing / length, startY + slope * crossing};

    first.end = start;
    segments_.insert(segments_.begin() + index + 1, corner);
}

void NEnvelopeComputer::FindSilence() {
    const auto isSilent = [](const Segment& segment) {
        const Polynomial* shape = std::get_if<Polynomial>(&segment.curve);
        return shape && *shape == Polynomial{0};
    };
    silenceStart_ = endless;
    for (std::size_t i = segments_.size() - 1; i > 0 && isSilent(segments_[i]); --i)
        silenceStart_ = segments_[i - 1].end;
}

// The curve

const NEnvelopeComputer::Segment& NEnvelopeComputer::Find(double x) {
    while (index_ > 0 && x < segments_[index_ - 1].end) --index_;
    while (index_ + 1 < segments_.size() && x >= segments_[index_].end) ++index_;
    return segments_[index_];
}

template <class Sample>
void NEnvelopeComputer::Compute(Sample* destination, double x, double step, int count) {
    for (int i = 0; i < count;) {
        const Segment& segment = Find(x + i * step);
        const double untilEnd = std::ceil((segment.end - x) / step);
        const int end = static_cast<int>(std::clamp<double>(untilEnd, i + 1, count));
        const auto draw = [&](const auto& shape) {
            for (; i < end; ++i)
                destination[i] = static_cast<Sample>(shape((x + i * step - segment.start) / segment.length));
        };
        std::visit(draw, segment.curve);
    }
}
template void NEnvelopeComputer::Compute(float* destination, double x, double step, int count);
template void NEnvelopeComputer::Compute(double* destination, double x, double step, int count);

void NEnvelopeComputer::Map(float* positions, int count) {
    float lowest = 0, highest = 0;
    NVectorMinMaxFloat(&lowest, &highest, positions, count);
    const Segment& segment = Find(lowest);
    const auto map = [=, start = segment.start, scale = 1 / segment.length](const auto& shape) {
        simd::RunLoop([=] {
            for (int i = 0; i < count; ++i)
                positions[i] = static_cast<float>(shape((positions[i] - start) * scale));
        });
    };
    if (highest < segment.end) return std::visit(map, segment.curve);  // one mostly holds them all
    for (int i = 0; i < count; ++i) positions[i] = static_cast<float>(GetValue(positions[i]));
}
