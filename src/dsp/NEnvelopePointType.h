#pragma once

#include "core/NEnumNames.h"

/** The shape of the curve from a point of an envelope to the next. */
enum class NEnvelopePointType {
    Mode1,
    Mode2,
    Mode3,
    Free1,
    Double1,
    Smooth1,
    Smooth2,
    Stairs,
    Pulses,
    Saw,
    Triangles,
    Sines
};
template <>
inline constexpr const char* NEnumNames<NEnvelopePointType>[] = {
    "Mode 1",   "Mode 2", "Mode 3", "Free 1", "Double 1",  "Smooth 1",
    "Smooth 2", "Stairs", "Pulses", "Saw",    "Triangles", "Sines"};

/** Whether the curvature of a point counts. */
constexpr bool NUsesCurvature(NEnvelopePointType type) {
    return type != NEnvelopePointType::Smooth1 && type != NEnvelopePointType::Smooth2;
}

/** Whether the handle that bends the curve lies on it, in the middle. */
constexpr bool NIsHandleOnCurve(NEnvelopePointType type) {
    return type <= NEnvelopePointType::Mode3 || type == NEnvelopePointType::Double1;
}

enum class NEnvelopeSmoothingType { Mode1, Mode2 };
template <> inline constexpr const char* NEnumNames<NEnvelopeSmoothingType>[] = {"Mode 1", "Mode 2"};
