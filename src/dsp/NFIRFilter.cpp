#include "dsp/NFIRFilter.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

#include "vector/FloatRoutines.h"
#include "vector/VectorArrays.h"

static int MakeOdd(int taps) { return taps | 1; }

/** After Kaiser's formula for the length of a filter with a stop band at -188 dB. */
static int TapsForTransition(double width, double sampleRate) {
    return MakeOdd(static_cast<int>(180 / (width / sampleRate * 2.285 * 2 * std::numbers::pi)));
}

void NFIRFilter::DesignLowPass(double cutoff, double sampleRate, int taps, double transitionWidth,
                               NSignalWindowType window) {
    const int count = MakeOdd(taps), middle = count / 2;
    const int used =
        transitionWidth > 0 ? std::min(count, TapsForTransition(transitionWidth, sampleRate)) : count;
    window_.Build(used, window);
    const double share = 2 * cutoff / sampleRate;  // of half the sample rate
    taps_.assign(count, 0);
    for (int i = 0; i < used; ++i) {
        const double x = (i - used / 2) * std::numbers::pi;
        const double sinc = x == 0 ? share : std::sin(x * share) / x;
        taps_[middle - used / 2 + i] = static_cast<float>(sinc) * window_.Weights()[i];
    }

    blockSize_ = std::bit_ceil(static_cast<unsigned>(count - 1));
    transform_.SetSize(2 * blockSize_);
    spectrum_ = taps_;
    spectrum_.resize(2 * blockSize_);
    transform_.Forward(spectrum_.data());
}

NFIRFilter::Stream::Stream(const NFIRFilter& filter)
    : block_(2 * filter.blockSize_), output_(filter.blockSize_), overlap_(filter.blockSize_) {}

void NFIRFilter::Process(Stream& stream, float* destination, const float* source, int count) {
    while (count > 0) {
        const int size = std::min(count, blockSize_ - stream.position_);
        std::copy_n(source, size, stream.block_.data() + stream.position_);
        std::copy_n(stream.output_.data() + stream.position_, size, destination);
        stream.position_ += size;
        if (stream.position_ == blockSize_) ProcessBlock(stream);
        source += size;
        destination += size;
        count -= size;
    }
}

/** Convolution makes a block twice as long. What exceeds it overlaps with the next one. */
void NFIRFilter::ProcessBlock(Stream& stream) {
    float* block = stream.block_.data();
    transform_.Convolve(block, spectrum_.data());
    NVectorAddFloat(stream.output_.data(), block, stream.overlap_.data(), blockSize_);
    std::copy_n(block + blockSize_, blockSize_, stream.overlap_.data());
    std::fill_n(block + blockSize_, blockSize_, 0.0f);
    stream.position_ = 0;
}
