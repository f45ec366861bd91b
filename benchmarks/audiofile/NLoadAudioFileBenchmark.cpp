#include <sndfile.h>

#include "audiofile/NLoadAudioFile.h"
#include "benchmarks/Comparison.h"
#include "tests/streams/TemporaryFolder.h"

namespace {

constexpr int frames = 60 * 44100;

void WriteNoise(const std::string& path, int format) {
    SF_INFO info{
        .frames = frames, .samplerate = 44100, .channels = 2, .format = format, .sections = 0, .seekable = 0};
    SNDFILE* file = sf_open(path.c_str(), SFM_WRITE, &info);
    std::vector<short> samples(2 * frames);
    for (short& sample : samples) sample = static_cast<short>(std::rand() >> 4);
    sf_writef_short(file, samples.data(), frames);
    sf_close(file);
}

/** As our loader does it: a whole file into one array for each channel. */
void LoadWithSndfile(const std::string& path) {
    SF_INFO info{};
    SNDFILE* file = sf_open(path.c_str(), SFM_READ, &info);
    std::vector<float> interleaved(2 * info.frames), left(info.frames), right(info.frames);
    sf_readf_float(file, interleaved.data(), info.frames);
    sf_close(file);
    for (sf_count_t i = 0; i < info.frames; ++i) {
        left[i] = interleaved[2 * i];
        right[i] = interleaved[2 * i + 1];
    }
    Use(left);
}

const BenchmarkGroup group([] {
    constexpr struct {
        const char* what;
        const char* name;
        int format;
    } cases[] = {{"load a minute of WAV, 16 bits", "16.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16},
                 {"load a minute of WAV, 24 bits", "24.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_24},
                 {"load a minute of FLAC", "16.flac", SF_FORMAT_FLAC | SF_FORMAT_PCM_16}};
    const TemporaryFolder folder;
    for (const auto& [what, name, format] : cases) {
        const std::string path = folder / name;
        WriteNoise(path, format);
        Compare(
            what, frames, "libsndfile", [&] { Use(NLoadAudioFile(NFromUTF8(path))); },
            [&] { LoadWithSndfile(path); });
    }
});

}  // namespace
