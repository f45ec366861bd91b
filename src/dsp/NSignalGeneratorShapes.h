#pragma once

#include <span>
#include <vector>

#include "values/NUnitTexts.h"

/** A waveform that people choose by its name. */
struct NSignalShape {
    NString name;
    std::vector<float> samples;
};

/** One period of a signal generator each, with samples from -1 to 1. */
std::span<const NSignalShape> NGetBasicShapes();

/** What one step of a sequence may look like: 1024 samples from 0 to 1. The first shape is flat. */
std::span<const NSignalShape> NGetStepShapes();

/** A place on the way through the basic shapes, between two neighbours. */
struct NShapeMorph {
    /** Counts the shapes from 0. The fraction is the share of the upper one. */
    explicit NShapeMorph(double position);

    /** "70% Sine, 30% Harmonics" */
    NString ToString() const;

    int lower;
    double upperShare;
};

/** For numbers that are such places. */
inline constexpr NUnit NShapeUnit{[](double position) { return NShapeMorph(position).ToString(); },
                                  NReadNumber};
