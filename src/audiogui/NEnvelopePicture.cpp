#include "audiogui/NEnvelopePicture.h"

#include <cmath>

#include "dsp/NEnvelopeComputer.h"

std::shared_ptr<const NCurvePicture> NMakeEnvelopePicture(const NEnvelope& envelope,
                                                          const NCurvePicture::Options& options) {
    NEnvelopeComputer computer;
    computer.Prepare(envelope);
    const auto getHeight = [=, minX = envelope.minX, maxX = envelope.maxX, minY = envelope.minY,
                            maxY = envelope.maxY](double place) mutable {
        return (computer.GetValue(std::lerp(minX, maxX, place)) - minY) / (maxY - minY);
    };
    return std::make_shared<NCurvePicture>(getHeight, options);
}
