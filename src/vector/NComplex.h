#pragma once

/** A complex number as arrays hold it. Unlike std::complex it has no special cases for infinite parts. */
template <class T> struct NComplex {
    T re, im;

    template <class U> explicit operator NComplex<U>() const {
        return {static_cast<U>(re), static_cast<U>(im)};
    }

    friend bool operator==(NComplex a, NComplex b) = default;
    friend NComplex operator+(NComplex a, NComplex b) { return {a.re + b.re, a.im + b.im}; }
    friend NComplex operator-(NComplex a, NComplex b) { return {a.re - b.re, a.im - b.im}; }
    friend NComplex operator*(T a, NComplex b) { return {a * b.re, a * b.im}; }
    friend NComplex operator*(NComplex a, NComplex b) {
        return {a.re * b.re - a.im * b.im, a.im * b.re + a.re * b.im};
    }
    friend NComplex operator/(NComplex a, NComplex b) {
        const T square = b.re * b.re + b.im * b.im;
        return {(a.re * b.re + a.im * b.im) / square, (a.im * b.re - a.re * b.im) / square};
    }
};
