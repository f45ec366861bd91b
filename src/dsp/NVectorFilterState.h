#pragma once

#include <array>
#include <span>

#include "dsp/NCrossFade.h"
#include "vector/NBiquadRow.h"

namespace NAudioFilters {
class Filter;
}

/** What up to four filter sections in a row keep of the past of one channel. */
class NVectorFilterState {
public:
    static constexpr int mostSections = NBiquadRow::length;

    /**
     * Goes over to changed sections within so many samples: what the old ones remember would make the new
     * ones roar. The destination may be the source.
     */
    void Process(std::span<const NAudioFilters::Filter> sections, int fadeLength, float* destination,
                 const float* source, int count);

    /** The next sound begins anew. */
    void Forget() { present_.Clear(); }
    bool IsEmpty() const { return present_.IsEmpty(); }

private:
    /** Running filters. */
    class Row {
    public:
        Row() = default;
        explicit Row(std::span<const NAudioFilters::Filter> sections);

        void Clear() { count_ = 0; }
        bool IsEmpty() const { return count_ == 0; }
        bool IsOf(std::span<const NAudioFilters::Filter> sections) const;
        void Process(float* destination, const float* source, int count);

    private:
        std::size_t count_ = 0;
        std::array<NBiquadTaps, mostSections> taps_;
        std::array<NBiquadFilter, 2> short_;  // for one or two sections
        NBiquadRow long_;                     // for three or four sections
    };

    Row present_, last_;
    NCrossFade fade_;  // from the last ones to the present ones
};
