#pragma once

#include "dsp/NFFTContext.h"
#include "dsp/NSignalWindow.h"

/**
 * A low-pass filter with linear phase. It convolves whole blocks by Fourier transforms, so that its time
 * hardly grows with the number of taps.
 *
 *     filter.DesignLowPass(20000, 96000, 513);
 *     NFIRFilter::Stream stream(filter);
 *     filter.Process(stream, samples, samples, count);
 */
class NFIRFilter {
public:
    /** The samples of one channel on their way through a filter. */
    class Stream {
    public:
        Stream() = default;
        explicit Stream(const NFIRFilter& filter);

    private:
        friend class NFIRFilter;
        std::vector<float> block_;    // collects input, then takes what comes of it
        std::vector<float> output_;   // what came of the block before
        std::vector<float> overlap_;  // what blocks so far add to the next one
        int position_ = 0;
    };

    /**
     * Designs a windowed sinc with an odd number of taps. Where a transition width is given, in Hz, only as
     * many taps around the middle are used as it takes.
     */
    void DesignLowPass(double cutoff, double sampleRate, int taps, double transitionWidth = 0,
                       NSignalWindowType window = NSignalWindowType::Kaiser);

    /** How many samples later the sound comes out. */
    int Delay() const { return blockSize_ + static_cast<int>(taps_.size()) / 2; }

    /** The destination may be the source. */
    void Process(Stream& stream, float* destination, const float* source, int count);

private:
    void ProcessBlock(Stream& stream);

    std::vector<float> taps_;
    NSignalWindow window_;
    int blockSize_ = 0;
    NFFTContext transform_;  // of two blocks
    std::vector<float> spectrum_;
};
