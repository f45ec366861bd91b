#pragma once

#include "compressor/NCompressorMeters.h"
#include "compressor/NLoudnessDistributionProcessor.h"
#include "module/ModuleEntry.h"
#include "plugin/NAudioEffectPlugin.h"

/** The side of the compressor that has a window. */
class NBrevaneEditor {
public:
    virtual ~NBrevaneEditor() = default;

    /** Shows the latest measurements. */
    virtual void Update() = 0;
    /** Shows the channels that there are now. */
    virtual void Refresh() = 0;
};

/** The compressor as an effect: its parameters, and what else it keeps. */
class NBrevane : public NAudioEffectPlugin {
public:
    enum Parameter {
        Gain,
        GainOut,
        DryWet,
        Dynamics,
        Attack,
        Release,
        RMSLength,
        Mode,
        Compressor,
        Threshold,  // the square root of an amplitude
        Ratio,
        Knee,
        Range,
        ParameterCount
    };

    NBrevane();

    NEffectParameter& operator[](Parameter index) { return parameters_[index]; }

    // After a change of these comes ApplyAndNotifyHost.
    std::atomic<bool> linksChannels = true;
    std::atomic<bool> looksAhead = false;
    void ApplyAndNotifyHost();

    /** Sets threshold and ratio as the analysis of levels suggests. Throws when that has not heard enough. */
    void CompressAutomatically(bool setsDetector);

    /** Changes how levels are analysed, or what is known of them. Sound goes on meanwhile. */
    void EditLevelAnalysis(const std::function<void(NLoudnessDistributionProcessor::Record& record)>& edit);

    /** Under the lock. UpdateSideChain follows a change of its options. */
    NDynamicsProcessor& Processor() { return processor_; }
    /** The options count from here on, for sound and for states. */
    void UpdateSideChain();

    /** Under a lock of its own. */
    NLoudnessDistributionProcessor& LevelAnalysis() { return levelAnalysis_; }

    /** Null while there is no editor. */
    NCompressorMeters* Meters() { return meters_.get(); }

    /** Makes the contents of an editor in their parent. Null until there are windows. */
    static inline std::unique_ptr<NBrevaneEditor> (*makeEditor)(NBrevane& compressor, void* parent) = nullptr;

    void ApplySettings() override;
    void SetChannelsAndSampleRate(int channelCount, double sampleRate) override;
    std::vector<double> GetLevels() const override;
    void SetLevels(const std::vector<double>& levels) override;
    double TakeGainJump() override;
    void ResetMeters() override;
    void ForgetTrack() override;
    std::optional<double> FindOutputGain() override;
    void Process(const NTransport& transport, const float* const* inputs, float* const* outputs,
                 int sampleCount) override;
    void ProcessSilence(int sampleCount) override;
    bool IsTailSilent() override;
    int GetLatency() override { return latency_; }
    void ProcessUpdate() override;
    void RefreshDisplay() override;

protected:
    void SerializeSettings(const NXMLStoreContext& context) override;
    void CreateEditorContents(void* parent) override;
    void DestroyEditorContents(void*) override;

private:
    void SetLevelAnalysis(const NLoudnessDistributionProcessor::Record& record);
    void CreateMeters();
    void LetMetersFallInPauses();
    void TakeOverParameters(NDynamicsProcessor::Options& options) const;

    std::array<NEffectParameter, ParameterCount> parameters_;
    NDynamicsProcessor processor_;
    std::atomic<int> latency_ = 0;
    int channelCount_ = 0;
    std::atomic<double> sampleRate_ = 0;
    std::unique_ptr<NCompressorMeters> meters_;
    int updatesSinceSound_ = 0;
    NLoudnessDistributionProcessor levelAnalysis_;

    NDynamicsProcessor::Options savedOptions_;  // a copy for states, so that sound never waits for them
    NLock savingLock_;                          // of savedOptions_
    std::unique_ptr<NBrevaneEditor> editor_;
};

/** What carries the compressor reaches it through this function, from other modules too. */
NBREVANE_EXPORT std::int64_t NBrevaneAudioEffectPluginInterface(NPlugin* effect, NEffectOpcode opcode,
                                                                NHostCallParams& arguments);
