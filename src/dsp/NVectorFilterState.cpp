#include "dsp/NVectorFilterState.h"

#include "dsp/NAudioFilters.h"
#include "dsp/NForEachPiece.h"

using NAudioFilters::Filter;

NVectorFilterState::Row::Row(std::span<const Filter> sections) : count_(sections.size()) {
    for (std::size_t i = 0; i < count_; ++i) {
        taps_[i] = sections[i].Taps();
        if (count_ > short_.size())
            long_.SetTaps(static_cast<int>(i), taps_[i]);
        else
            short_[i].SetTaps(taps_[i]);
    }
}

bool NVectorFilterState::Row::IsOf(std::span<const Filter> sections) const {
    return std::ranges::equal(sections, std::span(taps_).first(count_), {}, &Filter::Taps);
}

void NVectorFilterState::Row::Process(float* destination, const float* source, int count) {
    if (count_ > short_.size()) return long_.Process(destination, source, count);
    for (std::size_t i = 0; i < count_; ++i) {
        for (int k = 0; k < count; ++k) destination[k] = source[k] + NBiquadRow::background;
        short_[i].Process(destination, destination, count);
        source = destination;
    }
}

void NVectorFilterState::Process(std::span<const Filter> sections, int fadeLength, float* destination,
                                 const float* source, int count) {
    if (present_.IsEmpty()) {
        present_ = Row(sections);
        fade_.Jump(true);
    } else if (fade_.IsAt(true) && !present_.IsOf(sections)) {  // one change after the other
        last_ = std::exchange(present_, Row(sections));
        fade_.SetLength(fadeLength);
        fade_.Jump(false);
    }
    if (fade_.IsAt(true)) return present_.Process(destination, source, count);
    NForEachPiece(count, [=, this](int start, int size) {
        float before[NLongestPiece];
        last_.Process(before, source + start, size);
        present_.Process(destination + start, source + start, size);
        fade_.Process(true, destination + start, before, destination + start, size);
    });
}
