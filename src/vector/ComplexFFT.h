#pragma once

#include <utility>

#include "vector/ComplexFloats.h"
#include "vector/NFFTPasses.h"

/**
 * The Fourier transform of complex points.
 * The transform of every nth point is a part of the whole, and each pass joins 4 or 8 parts into one. They
 * stand far apart before it, and what comes of them stands together: so the last pass leaves the bins in
 * order.
 */
template <int Lanes, NFFTDirection Direction> class ComplexFFT {
public:
    using Points = ComplexFloats<Lanes>;
    using Buffer = ComplexBlocks<Lanes>;

    ComplexFFT(const NFFTPasses& passes, const float* factors)
        : points_(passes.points), radix_(passes.radices), factors_(factors) {}

    /** Each buffer has room for all points; `other` may be that of the data. */
    template <class Data> void Transform(Data data, Buffer work, Buffer other) {
        NextPass(TransformParts(data, work, other), data);
    }

    /** All passes but the last. Answers which buffer holds the parts, one after the other. */
    template <class Data> Buffer TransformParts(Data data, Buffer work, Buffer other) {
        FirstPass(data, work);
        return InnerPasses(work, other);
    }

private:
    template <class Data> void FirstPass(Data data, Buffer target) const {
        for (std::size_t place = 0; place < points_ / 4; place += Lanes) {
            Points x[4];
            for (int part = 0; part < 4; ++part) x[part] = data.ReadAt(place + part * (points_ / 4));
            Butterfly(x);
            // Each x holds one bin of `Lanes` parts. Now the bins of a part come together.
            Interleave(x[0], x[2]);
            Interleave(x[1], x[3]);
            Interleave(x[0], x[1]);
            Interleave(x[2], x[3]);
            for (int i = 0; i < 4; ++i) target.WriteAt(4 * place + i * Lanes, x[i]);
        }
    }

    Buffer InnerPasses(Buffer source, Buffer target) {
        for (; span_ * *radix_ < points_; std::swap(source, target)) NextPass(source, target);
        return source;
    }

    template <class Target> void NextPass(Buffer source, Target target) {
        *radix_ == 4 ? Pass<4>(source, target) : Pass<8>(source, target);
        factors_ += 2 * (*radix_ - 1) * (span_ < Lanes ? Lanes : span_);
        span_ *= *radix_++;
    }

    template <int Radix, class Target> void Pass(Buffer source, Target target) const {
        if constexpr (Lanes > 4)
            if (span_ < Lanes) return PassOfShortParts<Radix>(source, target);

        for (std::size_t part = 0; part < points_ / Radix; part += span_) {
            for (std::size_t place = 0; place < span_; place += Lanes) {
                Points x[Radix];
                ReadParts(source, part + place, factors_ + 2 * (Radix - 1) * place, x);
                Butterfly(x);
                for (int i = 0; i < Radix; ++i) target.WriteAt(part * Radix + place + i * span_, x[i]);
            }
        }
    }

    /** Here a register holds two parts, and two transforms come of them. */
    template <int Radix, class Target> void PassOfShortParts(Buffer source, Target target) const {
        for (std::size_t part = 0; part < points_ / Radix; part += Lanes) {
            Points x[Radix];
            ReadParts(source, part, factors_, x);
            Butterfly(x);
            for (int i = 0; i < Radix; i += 2) {
                ExchangeHalves(x[i], x[i + 1]);
                target.WriteAt(part * Radix + i * span_, x[i]);
                target.WriteAt((part + span_) * Radix + i * span_, x[i + 1]);
            }
        }
    }

    template <int Radix>
    void ReadParts(Buffer source, std::size_t place, const float* factors, Points (&x)[Radix]) const {
        x[0] = source.ReadAt(place);
        for (int part = 1; part < Radix; ++part, factors += 2 * Lanes)
            x[part] = Turned(source.ReadAt(place + part * (points_ / Radix)), ReadBlock<Lanes>(factors));
    }

    static Points Turned(Points x, Points factor) {
        return Direction == NFFTDirection::Forward ? x * factor : TimesConjugate(x, factor);
    }

    static Points TurnedByQuarter(Points x) {
        if (Direction == NFFTDirection::Forward) return {x.im, -x.re};
        return {-x.im, x.re};
    }

    static void Butterfly(Points (&x)[4]) {
        const Points even = x[0] + x[2], evenRest = x[0] - x[2];
        const Points odd = x[1] + x[3], oddRest = TurnedByQuarter(x[1] - x[3]);
        x[0] = even + odd;
        x[1] = evenRest + oddRest;
        x[2] = even - odd;
        x[3] = evenRest - oddRest;
    }

    static void Butterfly(Points (&x)[8]) {
        Points even[4] = {x[0], x[2], x[4], x[6]}, odd[4] = {x[1], x[3], x[5], x[7]};
        Butterfly(even);
        Butterfly(odd);
        const Points first = odd[1] * rootOfHalf, third = odd[3] * rootOfHalf;
        odd[1] = first + TurnedByQuarter(first);
        odd[2] = TurnedByQuarter(odd[2]);
        odd[3] = TurnedByQuarter(third) - third;
        for (int i = 0; i < 4; ++i) {
            x[i] = even[i] + odd[i];
            x[i + 4] = even[i] - odd[i];
        }
    }

    static constexpr float rootOfHalf = 0x1.6a09e8p-1f;  // one unit above the nearest: last bits rest on it

    const std::size_t points_;
    std::size_t span_ = 4;  // points in a part
    const int* radix_;
    const float* factors_;
};
