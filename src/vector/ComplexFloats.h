#pragma once

#include <cstddef>

#include "vector/Floats.h"

namespace {

/** Complex numbers in two registers. */
template <int Lanes> struct ComplexFloats {
    Floats<Lanes> real, imaginary;

    friend ComplexFloats operator+(ComplexFloats a, ComplexFloats b) {
        return {a.real + b.real, a.imaginary + b.imaginary};
    }
    friend ComplexFloats operator-(ComplexFloats a, ComplexFloats b) {
        return {a.real - b.real, a.imaginary - b.imaginary};
    }
    friend ComplexFloats operator*(ComplexFloats a, float factor) {
        return {a.real * factor, a.imaginary * factor};
    }
    friend ComplexFloats operator*(ComplexFloats a, ComplexFloats b) {
        return {a.real * b.real - a.imaginary * b.imaginary, b.real * a.imaginary + b.imaginary * a.real};
    }
    friend ComplexFloats TimesConjugate(ComplexFloats a, ComplexFloats b) {
        return {a.real * b.real + a.imaginary * b.imaginary, b.real * a.imaginary - b.imaginary * a.real};
    }

    /** The conjugates from last to first. */
    friend ComplexFloats Mirrored(ComplexFloats a) { return {Reversed(a.real), -Reversed(a.imaginary)}; }

    friend void Interleave(ComplexFloats& a, ComplexFloats& b) {
        Interleave(a.real, b.real);
        Interleave(a.imaginary, b.imaginary);
    }
    friend void ExchangeHalves(ComplexFloats& a, ComplexFloats& b) {
        ExchangeHalves(a.real, b.real);
        ExchangeHalves(a.imaginary, b.imaginary);
    }
};

template <int Lanes> ComplexFloats<Lanes> ReadComplex(const float* source) {
    return {Read<Lanes>(source), Read<Lanes>(source + Lanes)};
}

/** Complex numbers in memory as registers take them: some real parts, then their imaginary parts. */
template <int Lanes> struct ComplexBlocks {
    float* floats;

    ComplexFloats<Lanes> ReadAt(std::size_t place) const { return ReadComplex<Lanes>(floats + 2 * place); }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        Write(floats + 2 * place, values.real);
        Write(floats + 2 * place + Lanes, values.imaginary);
    }
};

/** Complex numbers in memory as callers have them, each real part before its imaginary part. */
template <int Lanes> struct ComplexPairs {
    ComplexBlocks<Lanes> pairs;
    float scale = 1;  // of what is written

    ComplexFloats<Lanes> ReadAt(std::size_t place) const {
        ComplexFloats<Lanes> values = pairs.ReadAt(place);
        Separate(values.real, values.imaginary);
        return values;
    }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        values = values * scale;
        Interleave(values.real, values.imaginary);
        pairs.WriteAt(place, values);
    }
};

/** Complex numbers in memory whose real and imaginary parts have arrays of their own. */
template <int Lanes> struct ComplexParts {
    float* real;
    float* imaginary;

    ComplexFloats<Lanes> ReadAt(std::size_t place) const {
        return {Read<Lanes>(real + place), Read<Lanes>(imaginary + place)};
    }
    void WriteAt(std::size_t place, ComplexFloats<Lanes> values) const {
        Write(real + place, values.real);
        Write(imaginary + place, values.imaginary);
    }
};

}  // namespace
