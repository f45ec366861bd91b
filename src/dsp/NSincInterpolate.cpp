#include "dsp/NSincInterpolate.h"

#include <array>
#include <cmath>
#include <numbers>

namespace {

/** A low-pass filter, by the distance from its middle in samples. Four cosines form its window. */
double GetSinc(double distance) {
    constexpr double cutoff = 0.8314723729548406, reach = 2463 / 128.0;
    constexpr double cosines[] = {0.49640, 0.11067, 0.003416};

    double window = 1;
    for (int i = 0; i < 3; ++i)
        window += cosines[i] * (std::cos((i + 1) * std::numbers::pi * distance / reach) - 1);
    const double angle = std::numbers::pi * cutoff * distance;
    return cutoff * window * (distance == 0 ? 1 : std::sin(angle) / angle);
}

constexpr int entriesPerSample = 128;

class NSincTable {
public:
    NSincTable() {
        for (std::size_t i = 0; i < values_.size(); ++i)
            values_[i] = GetSinc(static_cast<double>(i) / entriesPerSample);
    }

    double operator()(double distance) const {
        const double place = distance * entriesPerSample;
        const int before = static_cast<int>(place);
        return std::lerp(values_[before], values_[before + 1], place - before);
    }

private:
    std::array<double, (NSincReach + 1) * entriesPerSample + 1> values_;
};

}  // namespace

float NSincInterpolate(std::span<const float, 2 * NSincReach + 1> samples, double fraction) {
    static const NSincTable sinc;
    double sum = 0;
    for (int i = -NSincReach; i <= NSincReach; ++i)
        sum += samples[NSincReach + i] * sinc(std::abs(i - fraction));
    return static_cast<float>(sum);
}
