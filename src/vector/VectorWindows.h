#pragma once

#include <algorithm>
#include <cmath>
#include <numbers>

#include "vector/VectorStatus.h"

// Shapes of windows: the weight at x, which goes from 0 at both ends of the window to 1 in the middle.

inline double NBartlettShape(double x) { return x; }
inline double NHannShape(double x) { return 0.5 - 0.5 * std::cos(std::numbers::pi * x); }
inline double NBlackmanShape(double x, double alpha = -0.16) {
    return (1 + alpha) / 2 - 0.5 * std::cos(std::numbers::pi * x) -
           alpha / 2 * std::cos(2 * std::numbers::pi * x);
}

/** Multiplies at least 3 elements, floats or complex ones, by a window. The destination may be the source. */
template <class Element, class Shape>
VectorStatus NVectorWindow(Element* destination, const Element* source, int count, Shape shape) {
    if (const VectorStatus wrong = simd::CheckArguments(count < 3 ? 0 : count, destination, source))
        return wrong;
    const int last = count - 1;
    for (int i = 1; i < last; ++i) {
        const double x = 2.0 * std::min(i, last - i) / last;
        destination[i] = static_cast<float>(shape(x)) * source[i];
    }
    destination[0] = destination[last] = Element{};
    return VectorSuccess;
}

inline VectorStatus NVectorWindowBartlettFloat(float* data, int count) {
    return NVectorWindow(data, data, count, NBartlettShape);
}
inline VectorStatus NVectorWindowHannFloat(float* data, int count) {
    return NVectorWindow(data, data, count, NHannShape);
}
inline VectorStatus NVectorWindowBlackmanFloat(float* data, int count) {
    return NVectorWindow(data, data, count, [](double x) { return NBlackmanShape(x); });
}
