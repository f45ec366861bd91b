/*
 * Runs a second-order recursive filter over samples in double precision, four outputs at a time
 * where it can. Filter cuts the samples into blocks, and FilterBlock widens each block to doubles
 * and picks the loop for its length. Both loops start from d0 and d1 of the section and leave
 * there what the next block needs. So the blocks of one signal have to come in order, and each
 * signal needs a section of its own.
 */
#pragma once

#include "vector/NBiquadSection.h"

// Every sum keeps its order of additions: a project sounds the same, to the last bit, on every machine.
namespace {

constexpr int longestBlock = 1024;

NFourDoubles Four(const double* values) { return *reinterpret_cast<const NFourDoubles*>(values); }

template <class Sample> void Write(NFourDoubles four, Sample* destination) {
    typedef Sample FourSamples __attribute__((vector_size(4 * sizeof(Sample)), aligned(sizeof(Sample))));
    *reinterpret_cast<FourSamples*>(destination) = __builtin_convertvector(four, FourSamples);
}

/** One of the four, in all places. Halves move first, since that is what AVX can do. */
template <int Index> NFourDoubles Spread(NFourDoubles four) {
    constexpr int half = Index / 2 * 2, place = Index % 2;
    // For Index 3, half is 2 and place is 1: twice becomes {f2, f3, f2, f3}, and the second
    // shuffle takes f3 from both halves.
    const NFourDoubles twice = __builtin_shufflevector(four, four, half, half + 1, half, half + 1);
    return __builtin_shufflevector(twice, twice, place, place, place + 2, place + 2);
}

/** What the inputs add to the next four outputs. Whole eights add them in an order of their own. */
NFourDoubles SumInputs(const NBiquadSection& section, const double* inputs, bool isInWholeEight) {
    // Reads from inputs[-2] to inputs[3], so two earlier inputs must stand before the pointer.
    const NFourDoubles own = section.b0 * Four(inputs);
    const NFourDoubles last = section.b1 * Four(inputs - 1);
    const NFourDoubles secondLast = section.b2 * Four(inputs - 2);
    return isInWholeEight ? secondLast + (own + last) : (secondLast + last) + own;
}

/** The four outputs that follow four others. */
NFourDoubles NextOutputs(const NBiquadSection& section, NFourDoubles outputs, NFourDoubles sums) {
    // Output n is sums[n] + c1 * output[n - 1] + c2 * output[n - 2]. The section's weights hold
    // this recursion worked out for four steps, so they have to match c1 and c2.
    const NFourDoubles* fromSums = section.fromSums;
    return (section.fromLast * Spread<3>(outputs) + section.fromSecondLast * Spread<2>(outputs)) +
           ((fromSums[0] * Spread<0>(sums) + fromSums[1] * Spread<1>(sums)) +
            (fromSums[2] * Spread<2>(sums) + fromSums[3] * Spread<3>(sums)));
}

template <class Sample>
void FilterOneByOne(NBiquadSection& section, const double* inputs, Sample* destination, int count) {
    for (int i = 0; i < count; ++i) {
        const double output = section.b0 * inputs[i] + section.d0;
        // This needs the d1 of the sample before, so d0 has to change before d1 does.
        section.d0 = section.b1 * inputs[i] + (section.c1 * output + section.d1);
        section.d1 = section.b2 * inputs[i] + section.c2 * output;
        destination[i] = static_cast<Sample>(output);
    }
}

template <class Sample>
void FilterFourByFour(NBiquadSection& section, const double* inputs, Sample* destination, int count) {
    const double b0 = section.b0, b1 = section.b1, b2 = section.b2, c1 = section.c1, c2 = section.c2;
    // The first two outputs use up d0 and d1. From i = 2 on, both earlier inputs are in the array
    // and the last two outputs are in places 2 and 3 of latest.
    const double first = b0 * inputs[0] + section.d0;
    NFourDoubles latest = {0, 0, first, ((c1 * first + section.d1) + b0 * inputs[1]) + b1 * inputs[0]};
    destination[0] = static_cast<Sample>(latest[2]);
    destination[1] = static_cast<Sample>(latest[3]);

    // With 15 samples this is 10: the fours at 2 and 6 form a whole eight, the four at 10 does
    // not, and sample 14 is left for the last loop.
    const int endOfEights = 2 + (count - 2) / 8 * 8;
    int i = 2;
    for (; i + 4 <= count; i += 4) {
        latest = NextOutputs(section, latest, SumInputs(section, inputs + i, i < endOfEights));
        Write(latest, destination + i);
    }
    for (; i < count; ++i) {
        const double sum = (b2 * inputs[i - 2] + b1 * inputs[i - 1]) + b0 * inputs[i];
        latest = NFourDoubles{0, 0, latest[3], (c1 * latest[3] + sum) + c2 * latest[2]};
        destination[i] = static_cast<Sample>(latest[3]);
    }
    // Turns the last two inputs and outputs back into the state that either loop can start from.
    section.d0 = (c2 * latest[2] + c1 * latest[3]) + (b2 * inputs[count - 2] + b1 * inputs[count - 1]);
    section.d1 = c2 * latest[3] + b2 * inputs[count - 1];
}

template <class Sample>
void FilterBlock(NBiquadSection& section, const Sample* source, Sample* destination, int count) {
    // The copy also lets destination be source, since earlier inputs are still needed after their
    // places are overwritten.
    double inputs[longestBlock];
    for (int i = 0; i < count; ++i) inputs[i] = source[i];
    count > 4 ? FilterFourByFour(section, inputs, destination, count)
              : FilterOneByOne(section, inputs, destination, count);
    // An infinity or NaN in the state would feed itself forever. Clearing it lets the next block
    // start from silence; this block's output stays as it is.
    const bool spoilt = !__builtin_isfinite(section.d0) || !__builtin_isfinite(section.d1);
    if (spoilt) section.d0 = section.d1 = 0;
}

template <class Sample>
void Filter(NBiquadSection& section, const Sample* source, Sample* destination, int count) {
    for (; count > longestBlock; count -= longestBlock) {
        FilterBlock(section, source, destination, longestBlock);
        source += longestBlock;
        destination += longestBlock;
    }
    FilterBlock(section, source, destination, count);
}

}  // namespace
