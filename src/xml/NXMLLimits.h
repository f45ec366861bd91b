#pragma once

#include <cstddef>

/** Documents beyond these are neither loaded nor saved: what was saved can be loaded again. */
struct NXMLLimits {
    static constexpr std::size_t mostLevels = 1000;
    static constexpr std::size_t mostItems = 1'000'000;
    static constexpr std::size_t mostBytes = 1 << 28;
};
