#include "dsp/NStepSequence.h"

#include <algorithm>

#include "dsp/NSignalGeneratorShapes.h"
#include "xml/NXMLStoreContext.h"

NStepSequence::NStepSequence() {
    for (int step = 0; step < mostSteps; ++step) levels[step] = step % 2 == 0 ? 1 : -1;
}

void NStepSequence::Render(std::span<float> period, double depth) const {
    const int length = static_cast<int>(period.size());
    const double lowest = startsAtLowest ? -1 : 0;
    for (int step = 0; step < count; ++step) {
        const int start = step * length / count, end = (step + 1) * length / count;
        const double level = levels[step] * depth;
        const std::vector<float>& shape = NGetStepShapes()[shapes[step]].samples;
        const int shapeLength = static_cast<int>(shape.size());
        for (int i = start; i < end; ++i) {
            const float height = shape[(i - start) * shapeLength / (end - start)];
            period[i] = static_cast<float>(height * (level - lowest) + lowest);
        }
    }
}

void NStepSequence::StoreSteps(const NXMLStoreContext& context, int levelCount) {
    const std::span storedShapes = std::span(shapes).first(count);
    context.StoreFloats(std::span(levels).first(levelCount), "Item");
    context.StoreBytes(storedShapes, "Types");
    const auto lastShape = static_cast<std::int8_t>(NGetStepShapes().size() - 1);
    for (std::int8_t& shape : storedShapes) shape = std::clamp<std::int8_t>(shape, 0, lastShape);
}
