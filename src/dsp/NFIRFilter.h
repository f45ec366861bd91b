#pragma once

#include <span>

#include "dsp/NFFTContext.h"
#include "dsp/NSignalWindow.h"

/**
 * A filter with linear phase that raises or lowers the sample rate of a channel by a whole factor, which may
 * be 1. It is polyphase: each phase of the higher rate has a filter of its own that works at the lower rate.
 * These convolve whole blocks by Fourier transforms.
 */
class NFIRFilter {
public:
    enum class Direction { Up, Down };

    /**
     * The taps of a windowed sinc, an odd number of them. Where a transition width is given, in Hz, only as
     * many taps around the middle are used as it takes.
     */
    static std::vector<float> DesignLowPass(double cutoff, double sampleRate, int taps,
                                            double transitionWidth = 0,
                                            NSignalWindowType window = NSignalWindowType::Kaiser);

    /**
     * The taps belong to the higher rate. The sound comes out a block later than they alone would make it.
     * Both the length of a block and the counts of Process are those of the lower rate.
     */
    void Setup(std::span<const float> taps, Direction direction, int factor, int blockLength);

    /** The destination may be the source where the rate stays the same. */
    void Process(float* destination, const float* source, int count);

private:
    void ProcessBlock();
    void RaiseRate();
    void LowerRate();
    void TransformInput(float* spectrum, int phase);

    float* Spectrum(int phase) { return spectra_.data() + phase * transform_.Size(); }
    float* Input(int phase) { return input_.data() + phase * (pastLength_ + blockLength_); }

    Direction direction_ = Direction::Up;
    int factor_ = 1, blockLength_ = 1;
    int pastLength_ = 0;  // how many samples before a block it depends on
    NFFTContext transform_;
    std::vector<float> spectra_;  // one spectrum for the filter of each phase

    // The input has the past and the block that is being collected, for each phase that comes in. The output
    // is that of the block before.
    std::vector<float> input_, output_;
    int position_ = 0;  // the next sample's place in both blocks
    std::vector<float> work_, sum_;
};
