#pragma once

#include <utility>

#include "vector/ComplexFloats.h"
#include "vector/fft/NFFTPasses.h"

namespace simd {

/**
 * A self-sorting (Stockham) transform of complex points. Its first pass transforms groups of 4 points; each
 * of the others joins 4 or 8 transforms of interleaved points into one, until one is left.
 */
template <int Lanes, NFFTDirection Direction> class ComplexFFT {
public:
    using Points = ComplexFloats<Lanes>;
    using Buffer = ComplexBlocks<Lanes>;

    /** The twiddle factors are those that MakeTwiddleFactors makes for the same passes and lanes. */
    ComplexFFT(const NFFTPasses& passes, const float* twiddleFactors)
        : points_(passes.points), radix_(passes.radices), factors_(twiddleFactors) {}

    /** Each buffer has room for all points; `other` may be the memory of the data. */
    template <class Data> void Transform(Data data, Buffer work, Buffer other) {
        LastPass(TransformWithoutLastPass(data, work, other), data);
    }

    /** Answers the buffer that holds the remaining transforms, one after the other. */
    template <class Data> Buffer TransformWithoutLastPass(Data data, Buffer work, Buffer other) {
        FirstPass(data, work);
        return InnerPasses(work, other);
    }

    /** Joins these transforms, or others that stand in the same way, into that of all points. */
    template <class Data> void LastPass(Buffer transforms, Data data) {
        while (length_ * *radix_ < points_) EndPass();
        RunPass(transforms, data);
    }

private:
    template <class Data> void FirstPass(Data data, Buffer target) const {
        for (std::size_t i = 0; i < points_ / 4; i += Lanes) {
            Points x[4];
            for (int k = 0; k < 4; ++k) x[k] = data.ReadAt(i + k * (points_ / 4));
            Butterfly(x);
            // Each x holds one bin of several transforms: transpose, so that the bins of each stand together.
            Interleave(x[0], x[2]);
            Interleave(x[1], x[3]);
            Interleave(x[0], x[1]);
            Interleave(x[2], x[3]);
            for (int k = 0; k < 4; ++k) target.WriteAt(4 * i + k * Lanes, x[k]);
        }
    }

    Buffer InnerPasses(Buffer source, Buffer target) {
        for (; length_ * *radix_ < points_; std::swap(source, target)) {
            RunPass(source, target);
            EndPass();
        }
        return source;
    }

    template <class Target> void RunPass(Buffer source, Target target) const {
        if (*radix_ == 4)
            Pass<4>(source, target);
        else
            Pass<8>(source, target);
    }

    void EndPass() {
        factors_ += 2 * (*radix_ - 1) * (length_ < Lanes ? Lanes : length_);
        length_ *= *radix_++;
    }

    template <int Radix, class Target> void Pass(Buffer source, Target target) const {
        if constexpr (Lanes > 4)
            if (length_ < Lanes) return PassOfHalfRegisters<Radix>(source, target);

        for (std::size_t start = 0; start < points_ / Radix; start += length_) {
            for (std::size_t bin = 0; bin < length_; bin += Lanes) {
                Points x[Radix];
                ReadWithTwiddles(source, start + bin, factors_ + 2 * (Radix - 1) * bin, x);
                Butterfly(x);
                for (int k = 0; k < Radix; ++k) target.WriteAt(start * Radix + bin + k * length_, x[k]);
            }
        }
    }

    /** Transforms of 4 points fill half a register, so two of them are joined at a time. */
    template <int Radix, class Target> void PassOfHalfRegisters(Buffer source, Target target) const {
        for (std::size_t start = 0; start < points_ / Radix; start += Lanes) {
            Points x[Radix];
            ReadWithTwiddles(source, start, factors_, x);
            Butterfly(x);
            for (int k = 0; k < Radix; k += 2) {
                ExchangeHalves(x[k], x[k + 1]);
                target.WriteAt(start * Radix + k * length_, x[k]);
                target.WriteAt((start + length_) * Radix + k * length_, x[k + 1]);
            }
        }
    }

    template <int Radix>
    void ReadWithTwiddles(Buffer source, std::size_t index, const float* factors, Points (&x)[Radix]) const {
        x[0] = source.ReadAt(index);
        for (int k = 1; k < Radix; ++k, factors += 2 * Lanes)
            x[k] = Twiddled(source.ReadAt(index + k * (points_ / Radix)), ReadBlock<Lanes>(factors));
    }

    static Points Twiddled(Points x, Points factor) {
        return Direction == NFFTDirection::Forward ? x * factor : MultiplyConjugate(x, factor);
    }

    /** Multiplies by -i forward and by i backward. */
    static Points QuarterTurn(Points x) {
        if (Direction == NFFTDirection::Forward) return {x.im, -x.re};
        return {-x.im, x.re};
    }

    static void Butterfly(Points (&x)[4]) {
        const Points evenSum = x[0] + x[2], evenDifference = x[0] - x[2];
        const Points oddSum = x[1] + x[3], oddDifference = QuarterTurn(x[1] - x[3]);
        x[0] = evenSum + oddSum;
        x[1] = evenDifference + oddDifference;
        x[2] = evenSum - oddSum;
        x[3] = evenDifference - oddDifference;
    }

    static void Butterfly(Points (&x)[8]) {
        Points even[4] = {x[0], x[2], x[4], x[6]}, odd[4] = {x[1], x[3], x[5], x[7]};
        Butterfly(even);
        Butterfly(odd);
        const Points first = odd[1] * rootOfHalf, third = odd[3] * rootOfHalf;
        odd[1] = first + QuarterTurn(first);
        odd[2] = QuarterTurn(odd[2]);
        odd[3] = QuarterTurn(third) - third;
        for (int k = 0; k < 4; ++k) {
            x[k] = even[k] + odd[k];
            x[k + 4] = even[k] - odd[k];
        }
    }

    /**
     * One unit in the last place above the nearest float. Changing it would change the last bits of results.
     */
    static constexpr float rootOfHalf = 0x1.6a09e8p-1f;

    const std::size_t points_;
    std::size_t length_ = 4;  // points in each transform so far
    const int* radix_;
    const float* factors_;
};

}  // namespace simd
