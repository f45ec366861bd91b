#include <cmath>

#include "audiofile/NFieldReader.h"
#include "audiofile/NLoadAudioFile.h"
#include "audiofile/NPCMConversion.h"

namespace {

using Fields = NFieldReader<std::endian::big>;

void ReadHeader(NStream& stream) {
    Fields header(stream, 12);
    const bool isForm = header.TakeName() == "FORM";
    header.Skip(4);
    if (!isForm || header.TakeName() != "AIFF")
        throw NInvalidContents("The stream is not a standard AIFF file.");
}

/** A number with a sign bit, 15 bits of exponent and 64 of mantissa, rounded. */
double TakeSampleRate(Fields& fields) {
    const auto exponent = fields.Take<std::int16_t>();
    const auto mantissa = fields.Take<std::uint64_t>();
    if (exponent < 0) throw NInvalidContents("Invalid sample rate.");
    return std::round(std::ldexp(static_cast<double>(mantissa), exponent - 16383 - 63));
}

class NAIFFReader {
public:
    explicit NAIFFReader(NStream& stream) : stream_(stream) {}

    NAudioSampleData Read() {
        ReadHeader(stream_);
        for (;;) {
            Fields chunk(stream_, 8);
            const std::string_view kind = chunk.TakeName();
            const std::int64_t size = chunk.Take<std::uint32_t>();
            if (kind == "SSND") return ReadSamples(size);
            if (kind == "COMM")
                ReadFormat(size);
            else
                chunk.SkipChunk(size);
        }
    }

private:
    void ReadFormat(std::int64_t size) {
        constexpr int fieldsSize = 18;
        Fields fields(stream_, fieldsSize);
        format_.channels = fields.Take<std::int16_t>();
        fields.Skip(4);
        format_.bits = fields.Take<std::int16_t>();
        sampleRate_ = TakeSampleRate(fields);
        fields.SkipChunk(size - fieldsSize);
    }

    NAudioSampleData ReadSamples(std::int64_t size) {
        constexpr int fieldsSize = 8;
        const std::int64_t offset = Fields(stream_, fieldsSize).Take<std::uint32_t>();
        stream_.Seek(offset, NSeekOrigin::Current);
        size -= fieldsSize + offset;
        if (sampleRate_ == 0 || size < 0) throw NInvalidContents("Could not load AIFF samples.");
        return NReadPCM(stream_, size, format_, sampleRate_, "Could not load AIFF samples.");
    }

    NStream& stream_;
    NPCMFormat format_{.byteOrder = std::endian::big};
    double sampleRate_ = 0;
};

}  // namespace

NAudioSampleData NLoadAIFF(NStream& stream) { return NAIFFReader(stream).Read(); }
