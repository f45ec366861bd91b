#pragma once

#include <cstdint>
#include <span>
#include <utility>
#include <vector>

#include "core/NPoint.h"
#include "dsp/NEnvelopePointType.h"
#include "xml/NXMLStoreContext.h"

/** A curve through points. NEnvelopeComputer draws it. */
struct NEnvelope {
    /** A point, the course of the curve from there to the next one, and how the corner here is rounded. */
    struct ControlPoint {
        /** Files keep them as one number, with bits of theirs that have no name here. */
        enum Flag : std::uint8_t {
            FixesX = 1,
            FixesY = 2,
            LocksSides = 4,
            IsProportional = 8,
            IsSelected = 16,
            IsLocked = 64
        };

        double x = 0, y = 0;
        NEnvelopePointType type = NEnvelopePointType::Mode2;
        double curvature = 0, curvatureX = 0;  // from -1 to 1
        std::uint8_t flags = LocksSides | IsProportional;

        // How far the corner is rounded on its left and right, as a share of the way to the middle between
        // this point and its neighbour. With LocksSides the first counts for both.
        double smoothX1 = 0, smoothX2 = 0;
        NEnvelopeSmoothingType smoothingType = NEnvelopeSmoothingType::Mode1;

        bool operator==(const ControlPoint&) const = default;

        bool Has(Flag flag) const { return flags & flag; }
        void Set(Flag flag, bool isOn) { flags = isOn ? flags | flag : flags & ~flag; }
        bool CanMoveX() const { return !(flags & (FixesX | IsLocked)); }
        bool CanMoveY() const { return !(flags & (FixesY | IsLocked)); }
        bool CanBeRemoved() const { return CanMoveX() && CanMoveY(); }

        double GetSmoothX2() const { return Has(LocksSides) ? smoothX1 : smoothX2; }

        bool HasNoCurvature() const;
        /** "50%", "16 stairs" */
        NString GetShapeText() const;
        void Store(const NXMLStoreContext& context);
    };

    std::vector<ControlPoint> points;
    double minX = 0, maxX = 1, minY = 0, maxY = 1;

    // How the envelope is edited.
    bool isInDrawingMode = false;
    bool snapsToGridX = false, snapsToGridY = false;
    int unitsX = 0, unitsY = 0;  // lines of a grid of its own
    bool storesRanges = false;

    bool operator==(const NEnvelope&) const = default;

    /** Other numbers of units mean the grid of the scale that it is shown with. */
    static constexpr bool HasOwnGrid(int units) { return units >= 3 && units <= 100; }

    /** Adds a fixed point at either end of the range. */
    void AddBoundaryPoints(double yAtStart, double yAtEnd);
    void SortPoints();
    /** Brings all points into the ranges and in order, each a little to the right of the one before. */
    void ClampPoints();

    std::vector<int> GetSelected() const;

    // What users do to some of the points, which are given by their indices in order. Fixed and locked ones
    // stay as they are. ClampPoints has to follow.

    /** All go the same way, as far as all can. Returns how far that was. */
    NPointF Move(std::span<const int> indices, NPointF way);
    /** Spaces them evenly from the first to the last. */
    void Distribute(std::span<const int> indices);
    /** Moves each a little up or down. */
    void Randomize(std::span<const int> indices);
    /** Leaves at least so many points in the envelope. */
    void Remove(std::span<const int> indices, int fewest = 0);

    /** Adds a point of the same kind as the one before it, and returns its index. */
    int Insert(NPointF place);

    /** Stairs take the place of all points. */
    void SetSteps(std::span<const float> levels);

    /** How far the curve may be rounded at a point, on its left and on its right. Infinite without others. */
    static std::pair<double, double> GetCornerRoom(std::span<const ControlPoint> points, std::size_t index);

    double GetValueAt(double x) const;

    /** Saves or loads the points and how they are edited; the ranges only with `storesRanges`. */
    void Store(const NXMLStoreContext& context);
    /** Each point is a sub-item of the name. Loaded ones are added to those that are there. */
    void StorePoints(const NXMLStoreContext& context, const NString& itemName);
};

/** How many stairs, pulses, teeth, triangles or waves a curvature stands for. */
int NCountRepeats(double curvature);
