#pragma once

#include <cstddef>

#include "vector/Floats.h"

/** Complex numbers in two registers. */
template <int Lanes> struct ComplexFloats {
    Floats<Lanes> re, im;

    friend ComplexFloats operator+(ComplexFloats a, ComplexFloats b) { return {a.re + b.re, a.im + b.im}; }
    friend ComplexFloats operator-(ComplexFloats a, ComplexFloats b) { return {a.re - b.re, a.im - b.im}; }
    friend ComplexFloats operator*(ComplexFloats a, float factor) { return {a.re * factor, a.im * factor}; }
    friend ComplexFloats operator*(ComplexFloats a, ComplexFloats b) {
        return {a.re * b.re - a.im * b.im, a.im * b.re + a.re * b.im};
    }
    friend ComplexFloats TimesConjugate(ComplexFloats a, ComplexFloats b) {
        return {a.re * b.re + a.im * b.im, a.im * b.re - a.re * b.im};
    }

    /** The conjugates from last to first. */
    friend ComplexFloats Mirrored(ComplexFloats a) {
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

/** Reads some real parts, then their imaginary parts. */
template <int Lanes> ComplexFloats<Lanes> ReadBlock(const float* source) {
    return {Read<Lanes>(source), Read<Lanes>(source + Lanes)};
}

/** Reads each real part before its imaginary part. */
template <int Lanes> ComplexFloats<Lanes> ReadPairs(const float* source) {
    ComplexFloats<Lanes> values = ReadBlock<Lanes>(source);
    Separate(values.re, values.im);
    return values;
}

/** Complex numbers in memory as registers take them. */
template <int Lanes> struct ComplexBlocks {
    float* floats;

    ComplexFloats<Lanes> ReadAt(std::size_t place) const { return ReadBlock<Lanes>(floats + 2 * place); }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        Write(floats + 2 * place, values.re);
        Write(floats + 2 * place + Lanes, values.im);
    }
};

/** Complex numbers in memory as callers have them. */
template <int Lanes> struct ComplexPairs {
    float* floats;
    float scale = 1;  // of what is written

    ComplexFloats<Lanes> ReadAt(std::size_t place) const { return ReadPairs<Lanes>(floats + 2 * place); }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        values = values * scale;
        Interleave(values.re, values.im);
        ComplexBlocks<Lanes>{floats}.WriteAt(place, values);
    }
};

/** Complex numbers in memory whose real and imaginary parts have arrays of their own. */
template <int Lanes> struct ComplexParts {
    float* re;
    float* im;

    ComplexFloats<Lanes> ReadAt(std::size_t place) const {
        return {Read<Lanes>(re + place), Read<Lanes>(im + place)};
    }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        Write(re + place, values.re);
        Write(im + place, values.im);
    }
};
