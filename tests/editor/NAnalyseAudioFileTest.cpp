#include <numeric>

#include "editor/NAnalyseAudioFile.h"
#include "gui/dialogs/NTellFailure.h"
#include "tests/audiofile/SoundFiles.h"
#include "tests/gui/dialogs/DialogTest.h"

class NAnalyseAudioFileTest : public DialogTest {};

TEST_F(NAnalyseAudioFileTest, MeasuresAFileWhileTheHostGoesOn) {
    std::string samples;
    for (int i = 0; i < 48000; ++i) samples += Little<short>(i % 2 ? 8000 : -8000);
    folder.Write("sound.wav", MakeWAV(16, samples, 1, 1, 48000));

    NLoudnessDistributionProcessor::Record levels{.isEnabled = true, .primary = 2, .analyses = {}};
    const auto analyse = [&](const char* name) {
        Start([&, name] {
            NTellFailure(window,
                         [&] { levels = NAnalyseAudioFile(window, folder.Path(name), levels, 48000); });
        });
    };
    analyse("sound.wav");
    while (IsRunning()) Pump();
    EXPECT_FALSE(levels.isEnabled) << "what plays would be added";
    EXPECT_EQ(levels.primary, 2);
    for (const NLoudnessDistribution::Record& analysis : levels.analyses)
        EXPECT_GT(std::accumulate(analysis.counts.begin(), analysis.counts.end(), 0u), 0);

    analyse("missing.wav");
    EXPECT_EQ(AwaitMessage(),
              "File \"" + folder.Path("missing.wav") + "\" could not be opened. Make sure it exists.");
    TypeKey(NKey::Enter);
    EXPECT_FALSE(IsRunning());
}
