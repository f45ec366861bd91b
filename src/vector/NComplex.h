#pragma once

/** A complex number as arrays hold it. It multiplies by the plain formula, whatever its parts are. */
template <class T> struct NComplex {
    T re, im;

    friend NComplex operator+(NComplex a, NComplex b) { return {a.re + b.re, a.im + b.im}; }
    friend NComplex operator*(T a, NComplex b) { return {a * b.re, a * b.im}; }
    friend NComplex operator*(NComplex a, NComplex b) {
        return {a.re * b.re - a.im * b.im, a.im * b.re + a.re * b.im};
    }
};
