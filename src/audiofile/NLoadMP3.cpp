#include <memory>
#include <mpg123.h>
#include <optional>

#include "audiofile/NFieldReader.h"
#include "audiofile/NLoadAudioFile.h"
#include "audiofile/NMPEGAudioStream.h"
#include "audiofile/NPCMConversion.h"
#include "streams/NPartStream.h"

namespace {

/** Turns MPEG audio into samples. */
class NMPEGDecoder {
public:
    NMPEGDecoder() : handle_(mpg123_new(nullptr, nullptr), &mpg123_delete) {
        const bool isOpen = handle_ &&
                            mpg123_param(handle_.get(), MPG123_ADD_FLAGS, MPG123_QUIET, 0) == MPG123_OK &&
                            mpg123_open_feed(handle_.get()) == MPG123_OK;
        if (!isOpen) ThrowError();
    }

    /** Decodes what the bytes complete. False when nothing can follow. */
    bool Decode(NBytes bytes) {
        int status = mpg123_feed(handle_.get(), bytes.data(), bytes.size());
        while (status == MPG123_OK) {
            std::size_t size = 0;
            status = mpg123_read(handle_.get(), samples_.data(), samples_.size(), &size);
            if (sound_)
                NConvertPCMToFloat(*sound_, NBytes(samples_).first(size), {.channels = sound_->Channels()});
            const bool isStart = status == MPG123_NEW_FORMAT && !sound_;
            if (!isStart) continue;
            Start();
            status = MPG123_OK;
        }
        return status == MPG123_NEED_MORE;
    }

    NAudioSampleData TakeSound() {
        if (!sound_) ThrowError();
        return std::move(*sound_);
    }

private:
    [[noreturn]] static void ThrowError() { throw NInvalidContents("Error decompressing the MPEG stream."); }

    void Start() {
        long sampleRate = 0;
        int channels = 0, encoding = 0;
        mpg123_getformat(handle_.get(), &sampleRate, &channels, &encoding);
        if (encoding != MPG123_ENC_SIGNED_16) ThrowError();
        sound_.emplace(channels, sampleRate);
    }

    std::unique_ptr<mpg123_handle, void (*)(mpg123_handle*)> handle_;
    std::array<std::uint8_t, 1 << 14> samples_;
    std::optional<NAudioSampleData> sound_;
};

/** Whether a frame of MPEG audio begins like this. */
bool IsFrameHeader(NBytes bytes) {
    if (bytes.size() < 4 || bytes[0] != 0xFF || bytes[1] < 0xE0) return false;
    const int version = bytes[1] >> 3 & 3, layer = bytes[1] >> 1 & 3;
    const int bitRate = bytes[2] >> 4, sampleRate = bytes[2] >> 2 & 3;
    const bool isVersion25 = version == 0, isLayer3 = layer == 1;
    return version != 1 && layer != 0 && bitRate != 0 && bitRate != 15 && sampleRate != 3 &&
           (isLayer3 || !isVersion25);
}

NAudioSampleData Decode(NStream& stream) {
    std::array<std::uint8_t, 1 << 14> buffer;
    NBytes piece = stream.ReadFully(buffer);
    if (!IsFrameHeader(piece)) throw NInvalidContents("Error initializing the MPEG decoder.");

    NMPEGDecoder decoder;
    while (!piece.empty() && decoder.Decode(piece)) piece = stream.Read(buffer);
    return decoder.TakeSound();
}

/** Decodes the data chunk of a WAV file. */
NAudioSampleData DecodeWAV(NStream& stream) {
    stream.Seek(12);
    for (;;) {
        NFieldReader<std::endian::little> chunk(stream, 8, "Invalid MPEG header in the WAVE file.");
        const bool isData = chunk.TakeName() == "data";
        const std::int64_t size = chunk.Take<std::uint32_t>();
        if (isData) {
            NPartStream data(stream, size);
            return Decode(data);
        }
        chunk.SkipChunk(size);
    }
}

NAudioSampleData DecodeSystemStream(NStream& stream) {
    stream.Seek(0);
    NMPEGAudioStream audio(stream);
    return Decode(audio);
}

/** The first frame may stand a little behind the start. */
std::int64_t SearchFrame(NStream& stream) {
    constexpr int mostSkipped = 1024;
    std::array<std::uint8_t, mostSkipped + 4> buffer;
    stream.Seek(0);
    NBytes bytes = stream.ReadFully(buffer);
    int skipped = 0;
    for (; skipped < mostSkipped && !bytes.empty() && !IsFrameHeader(bytes); ++skipped)
        bytes = bytes.subspan(1);
    return skipped;
}

}  // namespace

NAudioSampleData NLoadMP3(NStream& stream) {
    NFieldReader<std::endian::big> start(stream, 10, "Error initializing the MPEG decoder.");
    const std::string_view name = start.TakeName();
    if (name == "RIFF") return DecodeWAV(stream);
    if (name == std::string_view("\0\0\1\xBA", 4)) return DecodeSystemStream(stream);

    std::int64_t position;
    if (name == "INFO") {
        position = 8 + start.Take<std::uint32_t>();
    } else if (name.starts_with("ID3")) {
        start.Skip(2);
        position = 10;
        for (const int shift : {21, 14, 7, 0}) position += start.Take<std::uint8_t>() << shift;
    } else {
        position = SearchFrame(stream);
    }
    stream.Seek(position);
    return Decode(stream);
}
