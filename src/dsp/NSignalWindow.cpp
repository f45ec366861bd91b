#include "dsp/NSignalWindow.h"

#include <cmath>
#include <numbers>

#include "vector/FloatRoutines.h"
#include "vector/VectorReductions.h"
#include "vector/VectorWindows.h"

/** The weight at x, which goes from -1 to 1 between the ends of the window. */
static double Weight(NSignalWindowType type, double x, double kaiserBeta) {
    constexpr double pi = std::numbers::pi;
    switch (type) {
        case NSignalWindowType::Rectangular:
            return 1;
        case NSignalWindowType::Hamming:
            return 0.53836 + 0.46164 * std::cos(pi * x);
        case NSignalWindowType::Hann:
            return NHannShape(1 - std::abs(x));
        case NSignalWindowType::Blackman:
            return NBlackmanShape(1 - std::abs(x));
        case NSignalWindowType::Cosine:
            return std::cos(pi / 2 * x);
        case NSignalWindowType::Lanczos:
            return x == 0 ? 1 : std::sin(x) / x;
        case NSignalWindowType::Bartlett:
            return NBartlettShape(1 - std::abs(x));
        case NSignalWindowType::Gauss:
            return std::exp(-0.5 * std::pow(x / 0.4, 2));
        case NSignalWindowType::Kaiser:
            return NBesselI0(kaiserBeta * std::sqrt(1 - x * x)) / NBesselI0(kaiserBeta);
    }
    throw NException("Unknown signal window type.");
}

void NSignalWindow::Build(int length, NSignalWindowType type, double attenuationDb) {
    if (length == std::ssize(weights_) && type == type_ && attenuationDb == attenuationDb_) return;

    // A Kaiser window reaches x = 1 one sample after its end: filters have been designed with it so.
    const int last = type == NSignalWindowType::Kaiser ? length : length - 1;
    const double beta = attenuationDb < 20 ? 0 : 0.1102 * (attenuationDb - 8.7);
    std::vector<float> weights(length, 1.0f);
    if (length > 2)
        for (int i = 0; i < length; ++i)
            weights[i] = static_cast<float>(Weight(type, (2.0 * i - last) / last, beta));

    weights_ = std::move(weights);
    type_ = type;
    attenuationDb_ = attenuationDb;
    sum_ = NSumFloats(weights_.data(), length);
    sumOfSquares_ = 0;
    NVectorDotProductFloat(&sumOfSquares_, weights_.data(), weights_.data(), length);
}

double NBesselI0(double x) {
    double sum = 1, term = 1;
    for (int k = 1; k <= 25; ++k) {
        term *= x / 2 / k;
        sum += term * term;
        if (term * term < 1e-8 * sum) break;
    }
    return sum;
}
