#include "dsp/NVectorFilterState.h"

#include "dsp/NAudioFilters.h"

void NVectorFilterState::Process(std::span<const NAudioFilters::Filter> sections, float* destination,
                                 const float* source, int count) {
    const bool isRow = sections.size() > filters_.size();
    if (sectionCount_ != sections.size()) {
        *this = NVectorFilterState();
        sectionCount_ = sections.size();
        generations_.fill(-1);
    }
    for (std::size_t i = 0; i < sections.size(); ++i) {
        if (generations_[i] == sections[i].Generation()) continue;
        generations_[i] = sections[i].Generation();
        if (isRow)
            row_.SetTaps(static_cast<int>(i), sections[i].Taps());
        else
            filters_[i].SetTaps(sections[i].Taps());
    }

    if (isRow) return row_.Process(destination, source, count);
    for (std::size_t i = 0; i < sections.size(); ++i) {
        for (int k = 0; k < count; ++k) destination[k] = source[k] + NBiquadRow::background;
        filters_[i].Process(destination, destination, count);
        source = destination;
    }
}
