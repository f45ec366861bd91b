#pragma once

#include <cstddef>

#include "vector/Floats.h"

namespace simd {

/**
 * As many complex numbers as a register has lanes: their real parts in one, their imaginary parts in another.
 */
template <int Lanes> struct ComplexFloats {
    Floats<Lanes> re, im;

    friend ComplexFloats operator+(ComplexFloats a, ComplexFloats b) { return {a.re + b.re, a.im + b.im}; }
    friend ComplexFloats operator-(ComplexFloats a, ComplexFloats b) { return {a.re - b.re, a.im - b.im}; }
    friend ComplexFloats operator*(ComplexFloats a, float factor) { return {a.re * factor, a.im * factor}; }
    friend ComplexFloats operator*(ComplexFloats a, ComplexFloats b) {
        return {a.re * b.re - a.im * b.im, a.im * b.re + a.re * b.im};
    }

    /** a times the complex conjugate of b */
    friend ComplexFloats MultiplyConjugate(ComplexFloats a, ComplexFloats b) {
        return {a.re * b.re + a.im * b.im, a.im * b.re - a.re * b.im};
    }

    /** The complex conjugates in reverse order. */
    friend ComplexFloats ReversedConjugates(ComplexFloats a) {
        Reverse(a.re);
        Reverse(a.im);
        return {a.re, -a.im};
    }

    friend void Interleave(ComplexFloats& a, ComplexFloats& b) {
        Interleave(a.re, b.re);
        Interleave(a.im, b.im);
    }
    friend void ExchangeHalves(ComplexFloats& a, ComplexFloats& b) {
        ExchangeHalves(a.re, b.re);
        ExchangeHalves(a.im, b.im);
    }
};

/** Reads a register of real parts and the register of imaginary parts that follows it. */
template <int Lanes> ComplexFloats<Lanes> ReadBlock(const float* source) {
    return {Read<Lanes>(source), Read<Lanes>(source + Lanes)};
}

/** Reads interleaved complex numbers: re0 im0 re1 im1 ... */
template <int Lanes> ComplexFloats<Lanes> ReadInterleaved(const float* source) {
    ComplexFloats<Lanes> values = ReadBlock<Lanes>(source);
    Deinterleave(values.re, values.im);
    return values;
}

/**
 * Complex numbers in memory as registers take them: by turns, a register of real and one of imaginary parts.
 */
template <int Lanes> struct ComplexBlocks {
    float* floats;

    ComplexFloats<Lanes> ReadAt(std::size_t index) const { return ReadBlock<Lanes>(floats + 2 * index); }
    void WriteAt(std::size_t index, ComplexFloats<Lanes> values) const {
        Write(floats + 2 * index, values.re);
        Write(floats + 2 * index + Lanes, values.im);
    }
};

/** Complex numbers in memory, interleaved as callers have them. What is written is multiplied by `scale`. */
template <int Lanes> struct InterleavedComplex {
    float* floats;
    float scale = 1;

    ComplexFloats<Lanes> ReadAt(std::size_t index) const {
        return ReadInterleaved<Lanes>(floats + 2 * index);
    }
    void WriteAt(std::size_t index, ComplexFloats<Lanes> values) const {
        values = values * scale;
        Interleave(values.re, values.im);
        ComplexBlocks<Lanes>{floats}.WriteAt(index, values);
    }
};

/** Complex numbers in memory whose real and imaginary parts have arrays of their own. */
template <int Lanes> struct SplitComplex {
    float* re;
    float* im;

    ComplexFloats<Lanes> ReadAt(std::size_t index) const {
        return {Read<Lanes>(re + index), Read<Lanes>(im + index)};
    }
    void WriteAt(std::size_t index, ComplexFloats<Lanes> values) const {
        Write(re + index, values.re);
        Write(im + index, values.im);
    }
};

}  // namespace simd
