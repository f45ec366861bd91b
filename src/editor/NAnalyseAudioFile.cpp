#include "editor/NAnalyseAudioFile.h"

#include "audiofile/NLoadAudioFile.h"
#include "core/NBackgroundTask.h"
#include "core/NTranslate.h"
#include "gui/dialogs/NAwaitTask.h"

static void Analyse(const NAudioSampleData& sound, NLoudnessDistributionProcessor& levels,
                    const NBackgroundTask::Progress& progress) {
    constexpr int blockLength = 2048;
    for (int start = 0; start < sound.Frames(); start += blockLength) {
        progress.check();
        std::vector<const float*> channels;
        for (int channel = 0; channel < sound.Channels(); ++channel)
            channels.push_back(sound.Channel(channel).data() + start);
        const int count = std::min(blockLength, sound.Frames() - start);
        for (NLoudnessDistribution& analysis : levels.analyses)
            analysis.Process(channels.data(), sound.Channels(), count);
    }
}

NLoudnessDistributionProcessor::Record NAnalyseAudioFile(
    NControl& owner, const NString& path, const NLoudnessDistributionProcessor::Record& settings,
    double sampleRate) {
    const auto levels = std::make_shared<NLoudnessDistributionProcessor>();
    levels->SetRecord(settings);
    levels->isEnabled = false;
    levels->Setup(sampleRate);
    levels->Reset();
    const NBackgroundTask task([=](const NBackgroundTask::Progress& progress) {
        NAudioSampleData sound = NLoadAudioFile(path);
        progress.setStep(1);
        sound.Resample(sampleRate);
        progress.setStep(2);
        Analyse(sound, *levels, progress);
    });
    const std::vector<NString> steps = {NTranslate("Loading the file..."), NTranslate("Resampling..."),
                                        NTranslate("Analysing...")};
    NAwaitTask(owner, task, steps, static_cast<int>(steps.size()));
    return levels->GetRecord();
}
