#pragma once

#include <array>
#include <span>

#include "vector/NBiquadRow.h"

namespace NAudioFilters {
class Filter;
}

/** What up to four filter sections in a row keep of the past of one channel. */
class NVectorFilterState {
public:
    static constexpr int mostSections = NBiquadRow::length;

    /**
     * Follows changes of the sections without a break, but begins anew with another number of them. The
     * destination may be the source.
     */
    void Process(std::span<const NAudioFilters::Filter> sections, float* destination, const float* source,
                 int count);

private:
    std::size_t sectionCount_ = 0;
    std::array<int, mostSections> generations_;
    std::array<NBiquadFilter, 2> filters_;  // for one or two sections
    NBiquadRow row_;                        // for three or four sections
};
