#include <cmath>
#include <gmock/gmock.h>

#include "audiofile/NLoadAudioFile.h"
#include "streams/NMemoryStream.h"
#include "tests/Fuzz.h"
#include "tests/Texts.h"
#include "tests/audiofile/SoundFiles.h"
#include "tests/streams/TemporaryFolder.h"

using testing::ElementsAre;
using testing::FloatEq;
using testing::Pointwise;

/** A quarter of a second of a sine of 441 Hz at 44100 Hz, with half of full scale. */
static std::string ReadSineMP3() {
    std::ifstream file(SINE_MP3, std::ios::binary);
    return {std::istreambuf_iterator(file), {}};
}

using Loader = NAudioSampleData (*)(NStream& stream);

static NAudioSampleData Load(Loader loader, const std::string& file) {
    NMemoryStream stream(NMemoryBlock::Lend(NBytesOf(file)));
    return loader(stream);
}

TEST(NLoadAudioFile, ReadsUncompressedSamples) {
    const struct {
        Loader loader;
        std::string file;
        std::vector<float> samples;
    } cases[] = {
        {NLoadWAV, MakeWAV(8, {"\0\x7F\x80\xFF", 4}), {-1, 0, 1 / 127.0f, 128 / 127.0f}},
        {NLoadWAV, MakeWAV(16, {"\x01\x80\0\0\xFF\x7F", 6}), {-1, 0, 1}},
        {NLoadWAV, MakeWAV(24, {"\x01\0\x80\0\0\0\xFF\xFF\x7F", 9}), {-1, 0, 1}},
        {NLoadWAV, MakeWAV(32, Little(-0x7FFFFF80) + Little(0x40000000)), {-1, 0.50000003f}},
        {NLoadWAV, MakeWAV(32, Little(-2.5f) + Little(0.1f), 3), {-2.5, 0.1f}},
        {NLoadWAV, MakeWAV(32, Little(NAN) + Little(-INFINITY), 3), {0, 0}},
        {NLoadAIFF, MakeAIFF(8, {"\x81\0\x7F", 3}), {-1, 0, 1}},
        {NLoadAIFF, MakeAIFF(16, {"\x80\x01\0\0\x7F\xFF", 6}), {-1, 0, 1}},
        {NLoadAIFF, MakeAIFF(24, {"\x80\0\x01\0\0\0\x7F\xFF\xFF", 9}), {-1, 0, 1}},
        {NLoadAIFF, MakeAIFF(32, Big(-0x7FFFFF80) + Big(0x40000000)), {-1, 0.50000003f}},
        {NLoadNAF, MakeNAF(1, 2, Little(-0x7FFFFFFF) + Little(0x40000000)), {-0.5, 0.25}},
    };
    for (const auto& [loader, file, samples] : cases) {
        const NAudioSampleData sound = Load(loader, file);
        EXPECT_EQ(sound.SampleRate(), loader == NLoadNAF ? 48000 : 44100);
        EXPECT_THAT(sound.Channel(0), Pointwise(FloatEq(), samples)) << &cases->file - &file;
    }
}

TEST(NLoadAudioFile, SeparatesTheChannels) {
    const std::string samples = {"\0\0\0\1\0\2\0\3\0\4\0\5\0", 13};
    NAudioSampleData sound = Load(NLoadWAV, MakeWAV(16, samples, 1, 3));
    ASSERT_EQ(sound.Frames(), 2);
    for (int channel = 0; channel < 3; ++channel)
        EXPECT_THAT(sound.Channel(channel),
                    ElementsAre(FloatEq(channel * 256 / 32767.0f), FloatEq((channel + 3) * 256 / 32767.0f)));
}

TEST(NLoadAudioFile, ReadsFLACOfAnyDepth) {
    for (const int bits : {8, 12, 16, 20, 24}) {
        std::vector<int> samples;
        for (int i = 0; i < 10000; ++i)
            samples.push_back(std::lround(std::sin(i * 0.1) * ((1 << (bits - 1)) - 1)));
        const NAudioSampleData sound = Load(NLoadFLAC, MakeFLAC(bits, samples));
        ASSERT_EQ(sound.Frames(), 10000);
        EXPECT_EQ(sound.sourceBits, bits);
        for (int i = 0; i < sound.Frames(); ++i)
            ASSERT_FLOAT_EQ(sound.Channel(0)[i], std::ldexp(samples[i], 32 - bits) / 2147483520) << i;
    }
}

/** An MPEG-1 system stream with packets of video between those of the audio. */
static std::string MakeSystemStream(const std::string& audio) {
    const std::string pack = {"\0\0\1\xBA\x21\0\1\0\1\0\0\1", 12}, video = {
                                                                       "\0\0\1\xE0\0\3\x0F"
                                                                       "ab",
                                                                       9};
    const std::string times(9, '\1');
    std::string system = pack;
    for (std::size_t i = 0; i < audio.size(); i += 1000) {
        const std::string header = "\xFF\xFF\x60\x20\x31" + times, data = audio.substr(i, 1000);
        system +=
            video + std::string("\0\0\1\xC0", 4) + Big<short>(header.size() + data.size()) + header + data;
    }
    return system + pack + std::string("\0\0\1\xB9", 4);
}

TEST(NLoadAudioFile, FindsMPEGAudioWhereverItStands) {
    const std::string sine = ReadSineMP3();
    const std::string files[] = {
        sine,
        std::string(300, '\0') + sine,
        std::string("ID3\3\0\0\0\0\2\1", 10) + std::string(257, '\xFF') + sine,
        "INFO" + Big(5) + "hello" + sine,
        Chunk("RIFF", "WAVE" + Chunk("note", "odd") + Chunk("data", sine) + Chunk("tail", "more")),
        MakeSystemStream(sine),
    };
    for (const std::string& file : files) {
        const NAudioSampleData sound = Load(NLoadMP3, file);
        ASSERT_EQ(sound.Frames(), 11025) << &file - files;
        for (int i = 500; i < sound.Frames() - 500; ++i)
            ASSERT_NEAR(sound.Channel(0)[i], 0.5 * std::sin(2 * M_PI * i / 100), 0.04) << i;
    }
}

static std::string CutOff(std::string file) {
    file.pop_back();
    return file;
}

TEST(NLoadAudioFile, TellsWhatIsWrong) {
    const std::string infinite = {"\x7F\xFF\xAC\x44\0\0\0\0\0\0", 10};
    const std::string riff = {"RIFF\0\0\0\0WAVE", 12}, data = Chunk("data", "samples.");
    const std::string backwards =
        riff + "fmt " + Little(-100) + std::string("\1\0", 2) + std::string(14, '\1');
    const struct {
        Loader loader;
        std::string file;
        NString problem;
    } cases[] = {
        {NLoadWAV, "RIFF", "No WAVE header found."},
        {NLoadWAV, "RIFX00000000", "The stream is not a standard RIFF file."},
        {NLoadWAV, "RIFF0000AVI ", "Not a WAVE file."},
        {NLoadWAV, riff, "No chunk identifier found."},
        {NLoadWAV, riff + data, "No format chunk found."},
        {NLoadWAV, riff + "note" + Little(-8), "Invalid chunk length."},
        {NLoadWAV, backwards, "Invalid chunk length."},
        {NLoadWAV, MakeWAV(16, "ab", short(0xFFFE)), "Invalid format tag in the WAVE file."},
        {NLoadWAV, MakeWAV(16, ""), "Invalid data chunk length."},
        {NLoadWAV, MakeWAV(16, "ab", 1, 9), "A sound has 1 to 8 channels."},
        {NLoadWAV, MakeWAV(16, "ab", 1, 0), "A sound has 1 to 8 channels."},
        {NLoadWAV, MakeWAV(16, "ab", 1, 1, 0), "Invalid sample rate."},
        {NLoadWAV, CutOff(MakeWAV(16, "abcd")), "Could not load WAV samples."},
        {NLoadAIFF, "FORM0000AIFC", "The stream is not a standard AIFF file."},
        {NLoadAIFF, MakeAIFF(16, "ab", 1, infinite), "Invalid sample rate."},
        {NLoadAIFF, CutOff(MakeAIFF(16, "abcd")), "Could not load AIFF samples."},
        {NLoadNAF, "NAF1", "No NAF header found."},
        {NLoadNAF, MakeNAF(0, 1, "abcd"), "Invalid NAF header."},
        {NLoadNAF, MakeNAF(2, 0x7FFFFFFF, "abcd"), "Could not load samples."},
        {NLoadMP3, std::string(2000, '\0') + ReadSineMP3(), "Error initializing the MPEG decoder."},
        {NLoadMP3, riff, "Invalid MPEG header in the WAVE file."},
        {NLoadMP3, {"\0\0\1\xBA 23456789", 13}, "Invalid header in the MPEG stream."},
    };
    for (const auto& [loader, file, problem] : cases)
        EXPECT_EQ(MessageOf([&] { Load(loader, file); }), "Invalid file contents. " + problem);

    EXPECT_EQ(MessageOf([] { Load(NLoadWAV, MakeWAV(12, "ab")); }), "Invalid number of bits per sample.");
    EXPECT_EQ(MessageOf([] { Load(NLoadAIFF, "FORM0000AIFF"); }),
              "Could not read the required data from the stream.");
    EXPECT_EQ(MessageOf([] {
                  Load(NLoadFLAC, MakeFLAC(16, {1, 2}, 8000));
              }),
              "Could not load the FLAC file.");
}

TEST(NLoadAudioFile, RefusesHoursOfNothing) {
    std::string silence = MakeFLAC(16, std::vector<int>(4096));
    const std::string frame = silence.substr(silence.rfind("\xFF\xF8"));
    for (int count = 0; count < 20'000; ++count) silence += frame;
    EXPECT_EQ(MessageOf([&] { Load(NLoadFLAC, silence); }), "Could not load the FLAC file.");

    const std::string more(2'000'000, '\0');  // as long as the music after a pause
    EXPECT_EQ(Load(NLoadFLAC, silence + more).Frames(), 20'001 * 4096);
}

TEST(NLoadAudioFile, TellsTheKindByTheExtensionOrByTrial) {
    const TemporaryFolder folder;
    const std::string wav = MakeWAV(16, "ab");
    const struct {
        const char* name;
        std::string file;
        NString problem;
    } cases[] = {
        {"a.WAV", wav, "(nothing was thrown)"},
        {"a.dat", wav, "(nothing was thrown)"},
        {"none", MakeFLAC(16, {1, 2}), "(nothing was thrown)"},
        {"mp3.tar", ReadSineMP3(), "(nothing was thrown)"},
        {"a.aifx", wav, "Invalid file contents. The stream is not a standard AIFF file."},
        {"text.txt", "text", "Unknown audio format " + folder.Path("text.txt") + "."},
        {"a.wav", MakeWAV(16, "a"), "Empty audio file."},
    };
    for (const auto& [name, file, problem] : cases) {
        folder.Write(name, file);
        EXPECT_EQ(MessageOf([&] { NLoadAudioFile(folder.Path(name)); }), problem) << name;
    }
    EXPECT_EQ(MessageOf([&] { NLoadAudioFile(folder.Path("lost")); }),
              "File \"" + folder.Path("lost") + "\" could not be opened. Make sure it exists.");
}

TEST(NLoadAudioFile, SurvivesDamagedFiles) {
    const std::string samples(600, 'x');
    const std::pair<Loader, std::string> files[] = {{NLoadWAV, MakeWAV(24, samples, 1, 2)},
                                                    {NLoadAIFF, MakeAIFF(16, samples)},
                                                    {NLoadNAF, MakeNAF(3, 50, samples)},
                                                    {NLoadFLAC, MakeFLAC(16, std::vector<int>(600, 7))},
                                                    {NLoadMP3, ReadSineMP3()},
                                                    {NLoadMP3, MakeSystemStream(ReadSineMP3())}};
    for (const auto& [loader, file] : files)
        Fuzz({file}, [&](const std::string& damaged) { Load(loader, damaged).Resample(48000); });
}
