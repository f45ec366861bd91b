#pragma once

#include <algorithm>
#include <cmath>

// Polynomials at x, x + step, x + 2 step ... The coefficients c begin with that of the highest power.

template <class T, class Polynomial>
void NRamp(T* destination, int count, double x, double step, Polynomial polynomial) {
    for (int i = 0; i < count; ++i, x += step) destination[i] = static_cast<T>(polynomial(x));
}

template <class T> void NQuadraticRamp(T* destination, int count, double x, double step, const double* c) {
    NRamp(destination, count, x, step, [c](double t) { return (t * c[1] + c[2]) + t * t * c[0]; });
}

template <class T> void NCubicRamp(T* destination, int count, double x, double step, const double* c) {
    NRamp(destination, count, x, step, [c](double t) {
        const double square = t * t;
        return ((t * c[2] + c[3]) + square * t * c[0]) + square * c[1];
    });
}

template <class T> void NQuarticRamp(T* destination, int count, double x, double step, const double* c) {
    NRamp(destination, count, x, step, [c](double t) {
        const double square = t * t, cube = square * t;
        return (((t * c[3] + c[4]) + square * c[2]) + cube * t * c[0]) + cube * c[1];
    });
}

/** The quadratic polynomial at p[0] + p[3] * sqrt(p[1] + p[2] * x). Negative numbers have the root 0. */
template <class T>
void NSqrtQuadraticRamp(T* destination, int count, double x, double step, const double* c, const double* p) {
    NRamp(destination, count, x, step, [c, p](double t) {
        const double u = std::sqrt(std::max(t * p[2] + p[1], 0.0)) * p[3] + p[0];
        return (u * c[1] + c[2]) + u * u * c[0];
    });
}
