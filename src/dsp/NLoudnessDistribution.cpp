#include "dsp/NLoudnessDistribution.h"

#include <algorithm>
#include <cmath>

void NLoudnessDistribution::Setup(double sampleRate) {
    analyzer_.Setup(sampleRate);
    if (sampleRate != sampleRate_) analyzer_.Reset(analyzer_.GetPower());
    sampleRate_ = sampleRate;
}

void NLoudnessDistribution::Exchange(NLoudnessDistribution& other) {
    std::swap(*this, other);
    changeCount_ = other.changeCount_ + 1;
}

void NLoudnessDistribution::Reset() {
    analyzer_.Reset();
    counts_ = {};
    ++changeCount_;
}

void NLoudnessDistribution::Process(const float* const* channels, int channelCount, int count) {
    NForEachPiece(count, [=, this](int start, int size) {
        float levels[NLongestPiece];
        analyzer_.Process(levels, channels, channelCount, start, size);
        std::for_each_n(levels, size, [this](float level) { Count(level); });
    });
}

void NLoudnessDistribution::Count(float level) {
    constexpr std::uint32_t largest = 1 << 30;
    const double index = static_cast<double>(level + 0.5f) - lowestLevel;  // a float would round once more
    if (!(index >= 0 && index < levelCount)) return;
    ++changeCount_;
    std::uint32_t& count = counts_[static_cast<int>(index)];
    if (++count < largest) return;
    for (std::uint32_t& each : counts_) each /= 2;
}

using Heights = std::array<double, NLoudnessDistribution::levelCount>;

/**
 * The level at which the curve crosses a height that it has reached at one index, but not at its neighbour.
 */
static double FindCrossing(const Heights& heights, double height, int reached, int neighbour) {
    double index = reached;
    if (neighbour >= 0 && neighbour < NLoudnessDistribution::levelCount)
        index +=
            (neighbour - reached) * (heights[reached] - height) / (heights[reached] - heights[neighbour]);
    return index + NLoudnessDistribution::lowestLevel;
}

static std::optional<NLoudnessDistribution::Curve::Range> FindRange(const Heights& heights, double height) {
    const auto isReached = [=](double each) { return each >= height; };
    const auto first = std::ranges::find_if(heights, isReached);
    if (first == heights.end()) return {};
    const auto afterLast = std::find_if(heights.rbegin(), heights.rend(), isReached).base();
    const int low = static_cast<int>(first - heights.begin()),
              high = static_cast<int>(afterLast - heights.begin()) - 1;
    return {{FindCrossing(heights, height, low, low - 1), FindCrossing(heights, height, high, high + 1)}};
}

NLoudnessDistribution::Curve NLoudnessDistribution::ComputeCurve(std::optional<double> rangeHeight) const {
    Curve curve;
    std::array<double, levelCount>& heights = curve.heights;
    std::ranges::copy(counts_, heights.begin());
    const double highest = std::ranges::max(heights);
    if (highest <= 1) return curve;

    for (double& height : heights) {
        height /= highest;
        if (isLogarithmic) height = std::clamp((std::log(height) + 5) / 5, 0.0, 1.0);
    }
    if (rangeHeight) curve.range = FindRange(heights, *rangeHeight);
    return curve;
}

void NLoudnessDistribution::SetRecord(const Record& record) {
    analyzer_.settings = record.settings;
    analyzer_.Reset(record.power);
    isLogarithmic = record.isLogarithmic;
    counts_ = record.counts;
    ++changeCount_;
}

void NLoudnessDistribution::Record::Store(const NXMLStoreContext& context) {
    settings.Store(context);
    const NXMLStoreContext state = context.In("State");
    int unused = 0;  // the format has it, but it means nothing
    state.Store("Count", unused);
    state.Store("Logarithmic", isLogarithmic);
    const NWritableBytes bytes(reinterpret_cast<std::uint8_t*>(counts.data()), sizeof counts);
    if (context.isStoring) return state.item.SetBinaryData(bytes, NBinaryForm::Plain);
    state.item.GetBinaryData(bytes, NBinaryForm::Plain);
}
