#include <cmath>

#include "audiofile/NFieldReader.h"
#include "audiofile/NLoadAudioFile.h"

/** Reads integers into the memory of the floats that they become. */
static void ReadChannel(NStream& stream, std::span<float> samples, double scale) {
    const NWritableBytes bytes(reinterpret_cast<std::uint8_t*>(samples.data()), samples.size_bytes());
    if (stream.ReadFully(bytes).size() < bytes.size()) throw NInvalidContents("Could not load samples.");
    for (float& sample : samples) sample = static_cast<float>(std::bit_cast<std::int32_t>(sample) * scale);
}

NAudioSampleData NLoadNAF(NStream& stream) {
    NFieldReader<std::endian::little> header(stream, 60, "No NAF header found.");
    const bool isNAF = header.TakeName() == "NAF1";
    header.Skip(32);
    const auto sampleRate = header.Take<std::int32_t>();
    const auto channels = header.Take<std::int32_t>();
    const auto frames = header.Take<std::int32_t>();
    const auto fullScale = std::bit_cast<float>(header.Take<std::uint32_t>());
    const bool isSound = channels > 0 && frames > 0 && sampleRate > 0 && std::isfinite(fullScale);
    if (!isNAF || !isSound) throw NInvalidContents("Invalid NAF header.");

    NAudioSampleData sound(channels, sampleRate);
    sound.sourceBits = 32;
    sound.fullScale = fullScale;

    const std::int64_t size = std::int64_t{4} * channels * frames;
    if (size > stream.GetSize() - stream.GetPosition()) throw NInvalidContents("Could not load samples.");
    sound.AddFrames(frames);
    for (int channel = 0; channel < channels; ++channel)
        ReadChannel(stream, sound.Channel(channel), double{sound.fullScale} / 0x7FFFFFFF);
    return sound;
}
