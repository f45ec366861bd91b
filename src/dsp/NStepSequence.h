#pragma once

#include <array>
#include <cstdint>
#include <span>

struct NXMLStoreContext;

/** Levels that follow each other over a period, each with a shape. */
struct NStepSequence {
    static constexpr int mostSteps = 32;

    NStepSequence();

    int count = 8;
    std::array<float, mostSteps> levels;             // from -1 to 1 where they are those of a signal
    std::array<std::int8_t, mostSteps> shapes = {};  // as NGetStepShapes lists them
    bool startsAtLowest = true;                      // shapes rise from -1, not from 0

    bool operator==(const NStepSequence&) const = default;

    /** Fills a period. Each level counts as much as the depth says. */
    void Render(std::span<float> period, double depth = 1) const;

    /** Saves or loads so many levels, and the shapes of the steps that there are. */
    void StoreSteps(const NXMLStoreContext& context, int levelCount);
};
