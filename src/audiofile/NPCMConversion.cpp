#include "audiofile/NPCMConversion.h"

#include <cmath>
#include <cstring>

#include "core/NInvalidContents.h"

namespace {

/** A sample of so many bits as it lies in a file, as a number around -1 to 1. */
template <int bits, std::endian byteOrder> struct Integer {
    static constexpr int size = bits / 8;
    static constexpr float scale = 1 / (bits == 32 ? 2147483520.0f : float((1u << (bits - 1)) - 1));

    static float ToFloat(const std::uint8_t* bytes) {
        std::uint32_t number = 0;  // with its highest bit on top
        for (int i = 0; i < size; ++i)
            number |= std::uint32_t{bytes[byteOrder == std::endian::little ? i : size - 1 - i]}
                      << (32 - bits + 8 * i);
        return static_cast<float>(static_cast<std::int32_t>(number) >> (32 - bits)) * scale;
    }
};

struct UnsignedByte {
    static constexpr int size = 1;
    static float ToFloat(const std::uint8_t* byte) { return static_cast<float>(*byte - 127) * (1 / 127.0f); }
};

/** What is no number, or infinite, is silence. */
struct Float {
    static constexpr int size = 4;
    static float ToFloat(const std::uint8_t* bytes) {
        float sample;
        std::memcpy(&sample, bytes, size);
        return std::isfinite(sample) ? sample : 0;
    }
};

using Converter = void (*)(float* destination, const std::uint8_t* source, int count, int channels);

template <class Sample>
void ConvertChannel(float* destination, const std::uint8_t* source, int count, int channels) {
    for (int i = 0; i < count; ++i) destination[i] = Sample::ToFloat(source + i * channels * Sample::size);
}

template <std::endian byteOrder> Converter FindIntegerConverter(int bits) {
    switch (bits) {
        case 8:
            return ConvertChannel<Integer<8, byteOrder>>;
        case 16:
            return ConvertChannel<Integer<16, byteOrder>>;
        case 24:
            return ConvertChannel<Integer<24, byteOrder>>;
        case 32:
            return ConvertChannel<Integer<32, byteOrder>>;
        default:
            throw NException("Invalid number of bits per sample.");
    }
}

Converter FindConverter(const NPCMFormat& format) {
    if (format.byteOrder == std::endian::big) return FindIntegerConverter<std::endian::big>(format.bits);
    if (format.bits == 8) return ConvertChannel<UnsignedByte>;
    if (format.bits == 32 && format.isFloat) return ConvertChannel<Float>;
    return FindIntegerConverter<std::endian::little>(format.bits);
}

}  // namespace

void NConvertPCMToFloat(NAudioSampleData& sound, NBytes samples, const NPCMFormat& format) {
    const Converter convert = FindConverter(format);
    const auto frames = static_cast<int>(samples.size() / format.FrameSize());
    const int start = sound.Frames();
    sound.AddFrames(frames);
    for (int channel = 0; channel < format.channels; ++channel)
        convert(sound.Channel(channel).data() + start, samples.data() + channel * (format.bits / 8), frames,
                format.channels);
}

NAudioSampleData NReadPCM(NStream& stream, std::int64_t size, const NPCMFormat& format, double sampleRate,
                          const NString& problem) {
    FindConverter(format);
    NAudioSampleData sound(format.channels, sampleRate);
    sound.sourceBits = format.bits;
    sound.isSourceFloat = format.isFloat;
    if (size > stream.GetSize() - stream.GetPosition()) throw NInvalidContents(problem);

    constexpr int framesAtOnce = 4096;  // they stay in the processor's cache while they are converted
    std::vector<std::uint8_t> buffer(framesAtOnce * format.FrameSize());
    sound.Reserve(size / format.FrameSize());
    while (size > 0) {
        const std::size_t wanted = std::min<std::int64_t>(size, buffer.size());
        const NBytes piece = stream.ReadFully(NWritableBytes(buffer).first(wanted));
        if (piece.size() < wanted) throw NInvalidContents(problem);
        NConvertPCMToFloat(sound, piece, format);
        size -= piece.size();
    }
    return sound;
}
