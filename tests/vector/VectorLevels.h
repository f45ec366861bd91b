#pragma once

#include <vector>

#include "vector/VectorLevel.h"

/** Sets the processor level for the life of a test. */
class ScopedVectorLevel {
public:
    explicit ScopedVectorLevel(NVectorLevel level) { VectorLevel = level; }
    ~ScopedVectorLevel() { VectorLevel = detected_; }

    ScopedVectorLevel(const ScopedVectorLevel&) = delete;
    ScopedVectorLevel& operator=(const ScopedVectorLevel&) = delete;

private:
    const NVectorLevel detected_ = VectorLevel;
};

/** The levels that this machine can run. */
inline std::vector<NVectorLevel> VectorLevels() {
    std::vector<NVectorLevel> levels;
    for (int level = 0; level <= static_cast<int>(VectorLevel); ++level)
        levels.push_back(static_cast<NVectorLevel>(level));
    return levels;
}
