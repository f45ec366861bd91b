#include "vector/NBiquadFilter.h"

#include <algorithm>
#include <cmath>

#include "vector/VectorLoop.h"

// Every sum keeps its order of additions: a project sounds the same, to the last bit, on every machine.

bool NBiquadFilter::SetTaps(const NBiquadTaps& taps) {
    if (taps.a0 == 0 || taps.b0 == 0) return false;
    const double scale = 1 / taps.a0;
    section_.b0 = taps.b0 * scale;
    section_.b1 = taps.b1 * scale;
    section_.b2 = taps.b2 * scale;
    const double c1 = section_.c1 = -(taps.a1 * scale);
    const double c2 = section_.c2 = -(taps.a2 * scale);

    // r: what an output adds to the second, third and fourth after it; s: what the output before it adds.
    const double r2 = c1 * c1 + c2, r3 = (r2 + c2) * c1, r4 = r2 * c2 + c1 * r3;
    const double s2 = c1 * c2, s3 = c2 * c2 + c1 * s2, s4 = c2 * s2 + c1 * s3;
    section_.fromLast = NFourDoubles{c1, r2, r3, r4};
    section_.fromSecondLast = NFourDoubles{c2, s2, s3, s4};
    section_.fromSums[0] = NFourDoubles{1, c1, r2, r3};
    section_.fromSums[1] = NFourDoubles{0, 1, c1, r2};
    section_.fromSums[2] = NFourDoubles{0, 0, 1, c1};
    section_.fromSums[3] = NFourDoubles{0, 0, 0, 1};
    return true;
}

void NBiquadFilter::Reset() { section_.d0 = section_.d1 = 0; }

static NFourDoubles Load(const double* values) { return *reinterpret_cast<const NFourDoubles*>(values); }

template <class Sample> static void Store(Sample* destination, NFourDoubles four) {
    typedef Sample FourSamples __attribute__((vector_size(4 * sizeof(Sample)), aligned(sizeof(Sample))));
    *reinterpret_cast<FourSamples*>(destination) = __builtin_convertvector(four, FourSamples);
}

/** Copies one of the four to all places, in two steps that AVX has instructions for. */
template <int Index> static NFourDoubles Broadcast(NFourDoubles four) {
    constexpr int half = Index / 2 * 2, lane = Index % 2;
    const NFourDoubles twice = __builtin_shufflevector(four, four, half, half + 1, half, half + 1);
    return __builtin_shufflevector(twice, twice, lane, lane, lane + 2, lane + 2);
}

/**
 * What the inputs add to the next four outputs. The order of additions within whole groups of eight differs
 * from that of the rest.
 */
static NFourDoubles SumInputs(const NBiquadSection& section, const double* inputs, bool isInGroupOfEight) {
    const NFourDoubles own = section.b0 * Load(inputs);
    const NFourDoubles last = section.b1 * Load(inputs - 1);
    const NFourDoubles secondLast = section.b2 * Load(inputs - 2);
    return isInGroupOfEight ? secondLast + (own + last) : (secondLast + last) + own;
}

/** The four outputs that follow four others. */
static NFourDoubles NextOutputs(const NBiquadSection& section, NFourDoubles outputs, NFourDoubles sums) {
    const NFourDoubles* fromSums = section.fromSums;
    return (section.fromLast * Broadcast<3>(outputs) + section.fromSecondLast * Broadcast<2>(outputs)) +
           ((fromSums[0] * Broadcast<0>(sums) + fromSums[1] * Broadcast<1>(sums)) +
            (fromSums[2] * Broadcast<2>(sums) + fromSums[3] * Broadcast<3>(sums)));
}

template <class Sample>
static void FilterOneByOne(NBiquadSection& section, Sample* destination, const double* inputs, int count) {
    for (int i = 0; i < count; ++i) {
        const double output = section.b0 * inputs[i] + section.d0;
        section.d0 = section.b1 * inputs[i] + (section.c1 * output + section.d1);
        section.d1 = section.b2 * inputs[i] + section.c2 * output;
        destination[i] = static_cast<Sample>(output);
    }
}

template <class Sample>
static void FilterFourByFour(NBiquadSection& section, Sample* destination, const double* inputs, int count) {
    const double b0 = section.b0, b1 = section.b1, b2 = section.b2, c1 = section.c1, c2 = section.c2;
    const double first = b0 * inputs[0] + section.d0;
    NFourDoubles latest = {0, 0, first, ((c1 * first + section.d1) + b0 * inputs[1]) + b1 * inputs[0]};
    destination[0] = static_cast<Sample>(latest[2]);
    destination[1] = static_cast<Sample>(latest[3]);

    const int endOfGroups = 2 + (count - 2) / 8 * 8;
    int i = 2;
    for (; i + 4 <= count; i += 4) {
        latest = NextOutputs(section, latest, SumInputs(section, inputs + i, i < endOfGroups));
        Store(destination + i, latest);
    }
    for (; i < count; ++i) {
        const double sum = (b2 * inputs[i - 2] + b1 * inputs[i - 1]) + b0 * inputs[i];
        latest = NFourDoubles{0, 0, latest[3], (c1 * latest[3] + sum) + c2 * latest[2]};
        destination[i] = static_cast<Sample>(latest[3]);
    }
    section.d0 = (c2 * latest[2] + c1 * latest[3]) + (b2 * inputs[count - 2] + b1 * inputs[count - 1]);
    section.d1 = c2 * latest[3] + b2 * inputs[count - 1];
}

template <class Sample>
static void Filter(NBiquadSection& section, Sample* destination, const Sample* source, int count) {
    constexpr int longestBlock = 1024;
    double inputs[longestBlock];
    for (int start = 0, size; start < count; start += size) {
        size = std::min(count - start, longestBlock);
        std::copy_n(source + start, size, inputs);
        if (size > 4)
            FilterFourByFour(section, destination + start, inputs, size);
        else
            FilterOneByOne(section, destination + start, inputs, size);
        const bool isSpoilt = !std::isfinite(section.d0) || !std::isfinite(section.d1);
        if (isSpoilt) section.d0 = section.d1 = 0;
    }
}

void NBiquadFilter::Process(float* destination, const float* source, int count) {
    simd::RunLoop([=, this] { Filter(section_, destination, source, count); });
}

void NBiquadFilter::Process(double* destination, const double* source, int count) {
    simd::RunLoop([=, this] { Filter(section_, destination, source, count); });
}
