#include "dsp/NVectorFilterState.h"

#include "dsp/NAudioFilters.h"

void NVectorFilterState::Process(const NAudioFilters::Filter& section, float* destination,
                                 const float* source, int count) {
    if (generation_ != section.Generation()) filter_.SetTaps(section.Taps());
    generation_ = section.Generation();
    filter_.Process(destination, source, count);

    // Keeps what follows from computing with subnormal numbers, which takes many times as long.
    for (int i = 0; i < count; ++i) destination[i] += 1e-15f;
}
