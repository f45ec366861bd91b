#include <FLAC/stream_decoder.h>
#include <cmath>
#include <memory>

#include "audiofile/NLoadAudioFile.h"
#include "core/NException.h"
#include "streams/NStream.h"
#include "vector/FloatRoutines.h"

namespace {

/** Receives what libFLAC decodes. No exception may pass through the library. */
class NFLACReader {
public:
    explicit NFLACReader(NStream& stream)
        : stream_(stream), decoder_(FLAC__stream_decoder_new(), &FLAC__stream_decoder_delete) {
        if (!decoder_) throw NException("Error allocating the FLAC decoder.");
        const auto status = FLAC__stream_decoder_init_stream(
            decoder_.get(), OnRead, nullptr, nullptr, nullptr, nullptr, OnFrame, OnMetadata, OnError, this);
        if (status != FLAC__STREAM_DECODER_INIT_STATUS_OK)
            throw NException("Error initializing the FLAC decoder.");
    }

    NAudioSampleData Read() {
        const bool isRead = FLAC__stream_decoder_process_until_end_of_stream(decoder_.get());
        if (!isRead || !isSupported_) throw NException("Could not load the FLAC file.");
        return std::move(sound_);
    }

private:
    static NFLACReader& Self(void* self) { return *static_cast<NFLACReader*>(self); }

    static FLAC__StreamDecoderReadStatus OnRead(const FLAC__StreamDecoder*, FLAC__byte* buffer,
                                                std::size_t* size, void* self) {
        return NGuard(FLAC__STREAM_DECODER_READ_STATUS_ABORT, [&] {
            *size = Self(self).stream_.Read({buffer, *size}).size();
            return *size > 0 ? FLAC__STREAM_DECODER_READ_STATUS_CONTINUE
                             : FLAC__STREAM_DECODER_READ_STATUS_END_OF_STREAM;
        });
    }

    static void OnMetadata(const FLAC__StreamDecoder*, const FLAC__StreamMetadata* block, void* self) {
        if (block->type != FLAC__METADATA_TYPE_STREAMINFO) return;
        NGuard([&] { Self(self).Start(block->data.stream_info); });
    }

    static FLAC__StreamDecoderWriteStatus OnFrame(const FLAC__StreamDecoder*, const FLAC__Frame* frame,
                                                  const FLAC__int32* const* samples, void* self) {
        return NGuard(FLAC__STREAM_DECODER_WRITE_STATUS_ABORT, [&] {
            return Self(self).AddFrame(frame->header, samples) ? FLAC__STREAM_DECODER_WRITE_STATUS_CONTINUE
                                                               : FLAC__STREAM_DECODER_WRITE_STATUS_ABORT;
        });
    }

    /** The decoder goes on behind the damage. */
    static void OnError(const FLAC__StreamDecoder*, FLAC__StreamDecoderErrorStatus, void*) {}

    void Start(const FLAC__StreamMetadata_StreamInfo& info) {
        isSupported_ = info.bits_per_sample >= 8 && info.total_samples > 0 && info.sample_rate >= 11000;
        sound_ = NAudioSampleData(static_cast<int>(info.channels), info.sample_rate);
        sound_.sourceBits = static_cast<int>(info.bits_per_sample);
        // The count may lie, but a sample seldom takes less than a byte.
        sound_.Reserve(std::min<std::int64_t>(info.total_samples, stream_.GetSize() / info.channels));
    }

    bool AddFrame(const FLAC__FrameHeader& header, const FLAC__int32* const* samples) {
        const bool isAsAnnounced = static_cast<int>(header.channels) == sound_.Channels() &&
                                   static_cast<int>(header.bits_per_sample) == sound_.sourceBits;
        if (!isSupported_ || !isAsAnnounced || IsNothingButLong()) return false;

        const int start = sound_.Frames();
        const int count = static_cast<int>(header.blocksize);
        const float scale = std::ldexp(1 / 2147483520.0f, 32 - sound_.sourceBits);
        sound_.AddFrames(count);
        for (int channel = 0; channel < sound_.Channels(); ++channel)
            NConvertScaledInt32ToFloats(sound_.Channel(channel).data() + start, samples[channel], count,
                                        scale);
        return true;
    }

    /** A few bytes can tell of hours of silence, which take all memory. */
    bool IsNothingButLong() const {
        constexpr std::int64_t someMinutes = 1 << 26, mostSamplesInByte = 64;
        const std::int64_t samples = std::int64_t{sound_.Frames()} * sound_.Channels();
        return samples > someMinutes && samples / mostSamplesInByte > stream_.GetSize();
    }

    NStream& stream_;
    std::unique_ptr<FLAC__StreamDecoder, void (*)(FLAC__StreamDecoder*)> decoder_;
    NAudioSampleData sound_;
    bool isSupported_ = false;
};

}  // namespace

NAudioSampleData NLoadFLAC(NStream& stream) { return NFLACReader(stream).Read(); }
