#include "audiofile/NFieldReader.h"
#include "audiofile/NLoadAudioFile.h"
#include "audiofile/NPCMConversion.h"

namespace {

using Fields = NFieldReader<std::endian::little>;

class NWAVReader {
public:
    explicit NWAVReader(NStream& stream) : stream_(stream) {}

    NAudioSampleData Read() {
        ReadHeader();
        for (;;) {
            Fields name(stream_, 4, "No chunk identifier found.");
            const std::string_view kind = name.TakeName();
            if (kind == "data") return ReadSamples();
            if (kind == "fmt ")
                ReadFormat();
            else
                SkipUnknown();
        }
    }

private:
    void ReadHeader() {
        Fields header(stream_, 12, "No WAVE header found.");
        if (header.TakeName() != "RIFF") throw NInvalidContents("The stream is not a standard RIFF file.");
        header.Skip(4);
        if (header.TakeName() != "WAVE") throw NInvalidContents("Not a WAVE file.");
    }

    void ReadFormat() {
        constexpr int fieldsSize = 16;
        enum { Integers = 1, Floats = 3 };

        Fields fields(stream_, 4 + fieldsSize, "No format chunk found.");
        const std::int64_t size = fields.Take<std::int32_t>();
        const auto tag = fields.Take<std::uint16_t>();
        if (tag != Integers && tag != Floats) throw NInvalidContents("Invalid format tag in the WAVE file.");
        format_.isFloat = tag == Floats;
        format_.channels = fields.Take<std::int16_t>();
        sampleRate_ = fields.Take<std::uint32_t>();
        fields.Skip(6);
        format_.bits = fields.Take<std::int16_t>();
        fields.SkipChunk(size - fieldsSize);
        hasFormat_ = true;
    }

    void SkipUnknown() {
        Fields fields(stream_, 4, "An unknown chunk has no length.");
        fields.SkipChunk(fields.Take<std::int32_t>());
    }

    NAudioSampleData ReadSamples() {
        const auto size = Fields(stream_, 4, "The data chunk has no length.").Take<std::int32_t>();
        if (size < 1) throw NInvalidContents("Invalid data chunk length.");
        if (!hasFormat_) throw NInvalidContents("No format chunk found.");
        return NReadPCM(stream_, size, format_, sampleRate_, "Could not load WAV samples.");
    }

    NStream& stream_;
    bool hasFormat_ = false;
    NPCMFormat format_;
    std::uint32_t sampleRate_ = 0;
};

}  // namespace

NAudioSampleData NLoadWAV(NStream& stream) { return NWAVReader(stream).Read(); }
