#pragma once

#include <span>
#include <vector>

#include "core/NEnumNames.h"

enum class NSignalWindowType {
    Rectangular,
    Hamming,
    Hann,
    Blackman,
    Cosine,
    Lanczos,
    Bartlett,
    Gauss,
    Kaiser
};
template <>
inline constexpr const char* NEnumNames<NSignalWindowType>[] = {
    "Rectangular", "Hamming", "Hann", "Blackman", "Cosine", "Lanczos", "Bartlett", "Gauss", "Kaiser"};

/** The weights of a window, which are computed only when its type or length changes. */
class NSignalWindow {
public:
    /** The attenuation is that of the stop band of filters that a Kaiser window shapes. */
    void Build(int length, NSignalWindowType type, double attenuationDb = 170);

    std::span<const float> Weights() const { return weights_; }
    float Sum() const { return sum_; }
    float SumOfSquares() const { return sumOfSquares_; }

private:
    std::vector<float> weights_;
    NSignalWindowType type_ = NSignalWindowType::Rectangular;
    double attenuationDb_ = 0;
    float sum_ = 0, sumOfSquares_ = 0;
};

/** The modified Bessel function of the first kind and order zero. */
double NBesselI0(double x);
