#pragma once

#include <FLAC/stream_encoder.h>
#include <bit>
#include <string>
#include <vector>

// Builds sound files of all kinds.

template <std::endian byteOrder, class Number> std::string BytesOf(Number number) {
    std::string bytes(reinterpret_cast<const char*>(&number), sizeof(number));
    return byteOrder == std::endian::little ? bytes : std::string(bytes.rbegin(), bytes.rend());
}
template <class Number> std::string Little(Number number) { return BytesOf<std::endian::little>(number); }
template <class Number> std::string Big(Number number) { return BytesOf<std::endian::big>(number); }

inline std::string Chunk(const std::string& name, const std::string& data) {
    return name + Little(static_cast<int>(data.size())) + data + std::string(data.size() % 2, '\0');
}

inline std::string MakeWAV(int bits, const std::string& samples, short tag = 1, short channels = 1,
                           int sampleRate = 44100) {
    const std::string format =
        Little(tag) + Little(channels) + Little(sampleRate) + std::string(6, '\0') + Little<short>(bits);
    return Chunk("RIFF", "WAVE" + Chunk("note", "odd") + Chunk("fmt ", format) + Chunk("data", samples));
}

inline std::string MakeAIFF(int bits, const std::string& samples, short channels = 1,
                            const std::string& sampleRate = {"\x40\x0E\xAC\x44\0\0\0\0\0\0", 10}) {
    const std::string format = Big(channels) + Big(0) + Big<short>(bits) + sampleRate;
    return "FORM" + Big(0) + "AIFF" + "ANNO" + Big(5) + "hello" + '\0' + "COMM" + Big(18) + format + "SSND" +
           Big(12 + static_cast<int>(samples.size())) + Big(4) + Big(0) + "skip" + samples;
}

inline std::string MakeNAF(int channels, int frames, const std::string& samples, int sampleRate = 48000) {
    return "NAF1" + std::string(32, 'x') + Little(sampleRate) + Little(channels) + Little(frames) +
           Little(0.5f) + std::string(8, 'x') + samples;
}

/** Of one channel. */
inline std::string MakeFLAC(int bits, const std::vector<int>& samples, int sampleRate = 44100) {
    std::string file;
    const auto write = [](const FLAC__StreamEncoder*, const FLAC__byte* bytes, std::size_t size, unsigned,
                          unsigned, void* target) {
        static_cast<std::string*>(target)->append(reinterpret_cast<const char*>(bytes), size);
        return FLAC__STREAM_ENCODER_WRITE_STATUS_OK;
    };
    FLAC__StreamEncoder* encoder = FLAC__stream_encoder_new();
    FLAC__stream_encoder_set_channels(encoder, 1);
    FLAC__stream_encoder_set_bits_per_sample(encoder, bits);
    FLAC__stream_encoder_set_sample_rate(encoder, sampleRate);
    FLAC__stream_encoder_set_streamable_subset(encoder, false);
    FLAC__stream_encoder_set_total_samples_estimate(encoder, samples.size());
    FLAC__stream_encoder_init_stream(encoder, write, nullptr, nullptr, nullptr, &file);
    FLAC__stream_encoder_process_interleaved(encoder, samples.data(), samples.size());
    FLAC__stream_encoder_finish(encoder);
    FLAC__stream_encoder_delete(encoder);
    return file;
}
