#include "dsp/NCrossFade.h"

#include <algorithm>

void NCrossFade::Process(bool isOn, float* destination, const float* off, const float* on, int count) {
    if (IsAt(isOn)) {
        const float* source = isOn ? on : off;
        if (destination != source) std::copy_n(source, count, destination);
        return;
    }
    const auto target = static_cast<float>(isOn);
    for (int i = 0; i < count; ++i) {
        share_ += std::clamp(target - share_, -step_, step_);
        destination[i] = share_ * on[i] + (1 - share_) * off[i];
    }
}
