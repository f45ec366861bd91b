/*
 * Designs low-pass taps and filters with them while changing the sample rate, by overlap-save
 * convolution. Setup must come first: it deals the taps out to the phases and keeps the spectrum
 * of each. Process collects input and at the same time hands out the results of the block before.
 * Each full block goes through ProcessBlock, which fills the output anew and keeps the end of the
 * input as the past of the next block.
 */
#include "dsp/NFIRFilter.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

#include "vector/VectorArrays.h"

// An odd count has a middle tap, so the delay is a whole number of samples: 64 becomes 65, and 65
// stays.
static int MakeOdd(int taps) { return taps | 1; }

/** After Kaiser's formula for the length of a filter with a stop band at -188 dB. */
static int TapsForTransition(double width, double sampleRate) {
    // A transition of 4800 Hz at 48000 Hz takes 180 / 1.436, so 125 taps.
    return MakeOdd(static_cast<int>(180 / (width / sampleRate * 2.285 * 2 * std::numbers::pi)));
}

std::vector<float> NFIRFilter::DesignLowPass(double cutoff, double sampleRate, int taps,
                                             double transitionWidth, NSignalWindowType windowType) {
    std::vector<float> result(MakeOdd(taps));
    const int count = static_cast<int>(result.size());
    const int used =
        transitionWidth > 0 ? std::min(count, TapsForTransition(transitionWidth, sampleRate)) : count;
    NSignalWindow window;
    window.Build(used, windowType);
    const double share = 2 * cutoff / sampleRate;  // of half the sample rate
    for (int i = 0; i < used; ++i) {
        const double x = (i - used / 2) * std::numbers::pi;
        // At the middle, sin(x * share) / x would be 0 / 0, and its limit is the share.
        const double sinc = x == 0 ? share : std::sin(x * share) / x;
        // Both counts are odd, so the shorter sinc sits exactly in the middle, with zeros around
        // it.
        result[(count - used) / 2 + i] = static_cast<float>(sinc) * window.Weights()[i];
    }
    return result;
}

void NFIRFilter::Setup(std::span<const float> taps, Direction direction, int factor, int blockLength) {
    const bool isUp = direction == Direction::Up;
    const int last = static_cast<int>(taps.size()) - 1;
    direction_ = direction;
    factor_ = factor;
    blockLength_ = blockLength;
    // Rounded up: 65 taps at a factor of 4 reach back 16 samples of the lower rate. With a block
    // of 128 the transform needs 144 and gets 256.
    pastLength_ = (last + factor - 1) / factor;
    transform_.SetSize(std::bit_ceil(static_cast<unsigned>(pastLength_ + blockLength)));

    spectra_.assign(factor * transform_.Size(), 0);
    for (int phase = 0; phase < factor; ++phase) {
        // The way down begins a few samples later, so that the delay of both is a multiple of the factor.
        const int first = isUp ? phase : last % factor - phase;
        for (int i = 0; i <= pastLength_; ++i) {
            // Places without a tap stay 0. With 65 taps and a factor of 4, phase 3 on the way down
            // begins at -3.
            const int tap = first + i * factor;
            if (tap >= 0 && tap <= last) Spectrum(phase)[i] = taps[tap];
        }
        transform_.Forward(Spectrum(phase));
    }

    input_.assign((isUp ? 1 : factor) * (pastLength_ + blockLength), 0);
    output_.assign((isUp ? factor : 1) * blockLength, 0);
    position_ = 0;
    work_.resize(transform_.Size());
    sum_.resize(transform_.Size());
}

void NFIRFilter::Process(float* destination, const float* source, int count) {
    const int inputs = direction_ == Direction::Up ? 1 : factor_,
              outputs = direction_ == Direction::Up ? factor_ : 1;
    while (count > 0) {
        const int size = std::min(count, blockLength_ - position_);
        for (int phase = 0; phase < inputs; ++phase) {
            float* block = Input(phase) + pastLength_ + position_;
            for (int i = 0; i < size; ++i) block[i] = source[i * inputs + phase];
        }
        // Comes after the input is read, which lets the destination be the source, and before
        // ProcessBlock overwrites the output. The first block is silence.
        std::copy_n(output_.data() + position_ * outputs, size * outputs, destination);
        position_ += size;
        if (position_ == blockLength_) ProcessBlock();
        source += size * inputs;
        destination += size * outputs;
        count -= size;
    }
}

void NFIRFilter::ProcessBlock() {
    if (direction_ == Direction::Up)
        RaiseRate();
    else
        LowerRate();
    // One shift serves all phases, since they lie end to end. What slips into the place of a block
    // is overwritten before the next transform.
    std::shift_left(input_.begin(), input_.end(), blockLength_);  // the latest samples become the past
    position_ = 0;
}

void NFIRFilter::RaiseRate() {
    // All phases filter the same input, so one forward transform is enough. Their results
    // interleave at the higher rate.
    TransformInput(sum_.data(), 0);
    for (int phase = 0; phase < factor_; ++phase) {
        transform_.Multiply(work_.data(), sum_.data(), Spectrum(phase));
        transform_.Inverse(work_.data());
        for (int i = 0; i < blockLength_; ++i) output_[i * factor_ + phase] = work_[pastLength_ + i];
    }
}

void NFIRFilter::LowerRate() {
    std::ranges::fill(sum_, 0.0f);
    for (int phase = 0; phase < factor_; ++phase) {
        TransformInput(work_.data(), phase);
        transform_.Multiply(work_.data(), work_.data(), Spectrum(phase));
        // Adding spectra instead of samples leaves a single inverse transform for all phases.
        NVectorAddFloatInPlace(sum_.data(), work_.data(), transform_.Size());
    }
    transform_.Inverse(sum_.data());
    std::copy_n(sum_.data() + pastLength_, blockLength_, output_.data());
}

/** Convolution takes the samples for one period, so its first results, where the past is, are of no use. */
void NFIRFilter::TransformInput(float* spectrum, int phase) {
    const int count = pastLength_ + blockLength_;
    std::copy_n(Input(phase), count, spectrum);
    std::fill(spectrum + count, spectrum + transform_.Size(), 0.0f);
    transform_.Forward(spectrum);
}
