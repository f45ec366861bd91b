#include "vector/NBiquadRow.h"

#include <cmath>

#include "vector/VectorLoop.h"

NBiquadRow::NBiquadRow() {
    for (int index = 0; index < length; ++index) SetTaps(index, {1, 0, 0, 1, 0, 0});
}

void NBiquadRow::Process(float* destination, const float* source, int count) {
    simd::RunLoop([=, this] { Filter(destination, source, count); });
}

/**
 * Each filter works three samples behind the one before it, so that none has to wait for its input. The first
 * filters begin alone, and the last ones end alone.
 */
void NBiquadRow::Filter(float* destination, const float* source, int count) {
    constexpr int lag = 3 * (length - 1);
    const Filters filters = filters_;
    NFourDoubles outputs = {}, lastOutputs = {}, secondLastOutputs = {};
    const auto takeInputs = [&](int i) {
        const NFourDoubles next = {i < count ? source[i] : 0.0};
        const NFourDoubles inputs = __builtin_shufflevector(next, secondLastOutputs, 0, 4, 5, 6);
        secondLastOutputs = lastOutputs;
        lastOutputs = outputs;
        return inputs + background;
    };
    const auto stepPartly = [&](int i) {
        const NFourDoubles samples = static_cast<double>(i) - NFourDoubles{0, 3, 6, 9};  // of each filter
        const auto isAtWork = (samples >= 0) & (samples < static_cast<double>(count));
        Filters::History next = history_;
        const NFourDoubles inputs = takeInputs(i);
        outputs = filters.Step(next, inputs);
        history_ = {isAtWork ? next.x1 : history_.x1, isAtWork ? next.x2 : history_.x2,
                    isAtWork ? next.y1 : history_.y1, isAtWork ? next.y2 : history_.y2};
        if (i >= lag) destination[i - lag] = static_cast<float>(outputs[length - 1]);
    };

    int i = 0;
    while (i < lag) stepPartly(i++);
    Filters::History history = history_;
    for (; i < count; ++i) {
        const NFourDoubles inputs = takeInputs(i);
        outputs = filters.Step(history, inputs);
        destination[i - lag] = static_cast<float>(outputs[length - 1]);
    }
    history_ = history;
    while (i < count + lag) stepPartly(i++);

    for (int k = 0; k < length; ++k)
        if (!std::isfinite(history_.y1[k])) Reset();
}
