#pragma once

#include <limits>
#include <variant>

#include "dsp/NEnvelope.h"

/**
 * Computes the curve of an envelope, sample by sample or at any positions.
 *
 *     NEnvelopeComputer computer;
 *     computer.Prepare(envelope);
 *     computer.Compute(samples, 0, 1 / sampleRate, count);
 */
class NEnvelopeComputer {
public:
    NEnvelopeComputer() { Prepare({}); }

    /** Allocates nothing unless the envelope has more points than any before. */
    void Prepare(const NEnvelope& envelope);

    /** The curve at x, x + step, x + 2 step and so on, for a step above 0. */
    template <class Sample> void Compute(Sample* destination, double x, double step, int count);

    /** Replaces each position by the value of the curve there. */
    void Map(float* positions, int count);

    double GetValue(double x) { return Find(x).GetValue(x); }

    /** From here on the curve stays 0. Infinite for one that does not end so. */
    double SilenceStart() const { return silenceStart_; }

private:
    // The shapes of segments, from u = 0 at one point to u = 1 at the next.

    struct Polynomial {
        double operator()(double u) const { return c0 + u * (c1 + u * (c2 + u * (c3 + u * c4))); }
        bool operator==(const Polynomial&) const = default;
        double c0, c1 = 0, c2 = 0, c3 = 0, c4 = 0;
    };
    /** Two polynomials, each for one half. */
    struct SCurve {
        double operator()(double u) const { return u < 0.5 ? first(2 * u) : second(2 * u - 1); }
        Polynomial first, second;
    };
    struct Exponential {
        double operator()(double u) const;
        double start, height, exponent;
    };
    /** A quadratic Bezier curve, seen as a function of its horizontal position. */
    struct Bezier {
        double operator()(double u) const;
        double start, end, controlX, controlY;
    };
    /** Stairs, pulses, saws, triangles and sines. */
    struct Repeating {
        double operator()(double u) const;
        NEnvelopePointType type;
        double start, height, repeats;
    };

    using Curve = std::variant<Polynomial, SCurve, Exponential, Bezier, Repeating>;

    struct Segment {
        double GetValue(double x) const;
        /** Just before x (side -1) or after it (side 1). */
        double GetSlope(double x, int side) const;

        double start, length;  // between the points, though rounded corners may take over a part
        double end;            // where the next segment begins
        Curve curve;
    };

    using Point = NEnvelope::ControlPoint;

    void AddLevel(double y, double end);
    void AddSegment(const Point& from, const Point& to);
    static Curve MakeCurve(const Point& from, const Point& to);
    static Polynomial Connect(double start, double slope, double end, double endSlope);
    void ConnectSmoothly(const std::vector<Point>& points, std::size_t index, double steepest);
    void RoundCorner(const std::vector<Point>& points, std::size_t index);
    void FindSilence();
    const Segment& Find(double x);

    std::vector<Segment> segments_;  // the first and the last are level, and go on for ever
    std::size_t index_ = 0;          // the segment that was used last
    double silenceStart_ = std::numeric_limits<double>::infinity();
};
