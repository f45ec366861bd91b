#pragma once

#include "compressor/NLevelHistory.h"
#include "dsp/NForEachPiece.h"
#include "dsp/NLevelDetector.h"
#include "dsp/NLoudnessComparison.h"
#include "dsp/NSideChainFilter.h"
#include "dsp/NSoundDelay.h"
#include "dsp/NTransferCurve.h"

/**
 * Compresses sound. Linked channels get the same gain, so that a stereo image stands still.
 *
 *     NDynamicsProcessor compressor;
 *     compressor.SetFormat(2, 48000);
 *     compressor.ApplySettings({.thresholdDb = -20, .ratio = 4});
 *     compressor.Process(inputs, outputs, inputs, count);
 */
class NDynamicsProcessor {
public:
    struct Settings {
        // In seconds
        double attack = 0.01, release = 0.1, rmsLength = 0.001;
        NFollowerShape attackShape = NFollowerShape::Linear, releaseShape = NFollowerShape::Logarithmic;

        double thresholdDb = -6;
        double ratio = 2;     // may be infinite
        double knee = 0.25;   // a share of the way to the middle between the threshold and the next bend
        double rangeDb = 96;  // above the threshold; from there on, the level rises as it does below

        const NTransferCurve* curve = nullptr;  // one that counts in place of the last four

        double inputGainDb = 0, outputGainDb = 0;
        double mix = 1;
        bool looksAhead = false;  // lets the gain fall by the attack time earlier, at most by 10 ms
        const NTransferCurve* meterCurve = nullptr;  // what GetMeterGain shows; null for the same curve

        bool operator==(const Settings&) const = default;
    };

    /** What is no parameter. */
    struct Options {
        // From the next ApplySettings on:
        double link = 1;  // 0 for channels on their own
        bool isTrueRMS = true;

        // At once:
        bool usesSideChainInputs = false;
        bool playsSideChain = false;  // the output is what the detector hears, if the side chain is enabled
        NSideChainFilter sideChain;

        void Store(const NXMLStoreContext& context);
    };
    Options options;

    /** The filters of the side chain count from here on. */
    void UpdateSideChain();

    /** Starts anew. */
    void SetFormat(int channelCount, double sampleRate);
    double SampleRate() const { return sampleRate_; }

    /** Amplitudes that the channels' detectors have reached. After SetFormat, sound can go on from there. */
    std::vector<double> GetLevels() const;
    void SetLevels(const std::vector<double>& levels);

    /** Sound goes on without a jump. Allocates nothing. */
    void ApplySettings(const Settings& settings);

    /**
     * By what factor other settings have made loud sound louder since the last Process; 0 when the key is
     * heard. The output gets so much louder at once: who asks makes up for it.
     */
    double TakeGainJump();

    /** The outputs may be the inputs. Allocates nothing, however long the block is. */
    void Process(const float* const* inputs, float* const* outputs, const float* const* sideChainInputs,
                 int count);

    /** Lets the levels fall as they do while silence comes in. */
    void ProcessSilence(int count);

    /** Whether the look-ahead holds nothing that could be heard. */
    bool IsTailSilent() const;

    /** In samples. */
    int LookAheadDelay() const { return lookAheadDelay_; }

    /** Lets FindOutputGain learn from what is heard, which takes time. */
    bool comparesLoudness = false;
    /**
     * What output gain, in decibels, makes the output as loud as the input. The present one does not matter,
     * nor the mix so far.
     */
    std::optional<double> FindOutputGain(double mix) const;

    /** What the curve and the mix did at the highest level of the last block. */
    double GetMeterGain(int channel);

private:
    using Piece = std::array<float, NLongestPiece>;

    // Levels are natural logarithms of amplitudes.
    static constexpr float silentLevel = -34.5f;

    struct Channel {
        Piece key;    // what the detector hears
        Piece heard;  // in place of the output, while the user listens to the key
        NSideChainFilter::State sideChain;

        // Each block needs these, so they stand together in memory.
        NCrossFade listening;
        NLevelDetector::State detector;
        float level = silentLevel;         // at the last sample
        float highestLevel = silentLevel;  // in the last block

        NSoundDelay lookAhead;
        NSoundDelay keyDelay;  // of the key's powers, as long as the look-ahead
        int silence = 0;       // silent samples in a row, up to the shortest silence
        bool hasPlayed = false;
        float gain = 1;   // of the last sample
        float glide = 0;  // what is left of the jump between the gains of two settings
        Piece gains;      // that the curve asks for; the key's powers, until they are known
    };

    bool IsKeyWanted() const;
    void KeepKey(Channel& channel, const float* source, const float* key, int count);
    void PlayKey(Channel& channel, float* output, int count) const;
    void Detect(const float* const* keys, int start, int count);
    void BridgeSilence(Channel& channel, const float* source, int count) const;
    void ComputeGains(Channel& channel, int count);
    void ApplyGains(Channel& channel, const Piece& gains, float* sound, int count) const;
    void SetInputGain(double gain);
    void ShareDetector();
    double GetRecentPower();
    void GlideFromLastGain(Channel& channel, double level);
    double GetGain(double level);
    void SetCurve(const Settings& settings);
    void RestartComparison(const Settings& settings);

    /** Fully linked channels share the detector of the first one. */
    bool IsLinked() const { return link_ == 1; }
    int DetectorCount() const { return IsLinked() ? 1 : static_cast<int>(channels_.size()); }
    Channel& DetectorOf(std::size_t channel) { return channels_[IsLinked() ? 0 : channel]; }

    double sampleRate_ = 0;
    std::vector<Channel> channels_;
    std::vector<const float*> silentKeys_;
    bool isGainFollowed_ = false;  // by somebody who takes its jumps
    NLevelHistory history_;
    double gainJump_ = 1;
    bool playsKey_ = false, playsSolo_ = false;
    double link_ = 1;
    int lookAheadDelay_ = 0;

    NLevelDetector detector_;
    NEnvelope curvePoints_;
    NTransferCurve curve_;
    NTransferCurve meterCurve_;
    float kneeStart_ = 0;  // up to this level, the curve changes nothing
    double inputGain_ = 1;
    float wet_ = 1, dry_ = 0;
    float glideFading_ = 0;

    Settings settings_;  // the latest
    NLoudnessComparison comparison_;
};
