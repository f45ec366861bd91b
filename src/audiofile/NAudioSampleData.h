#pragma once

#include <array>
#include <span>
#include <vector>

#include "core/NAttachments.h"
#include "core/NString.h"

/**
 * A sound in memory: up to eight channels of samples, where full scale is 1.
 *
 *     NAudioSampleData sound = NLoadAudioFile(path);
 *     sound.Resample(48000);
 *     const float peak = NMaxAbsFloats(sound.Channel(0).data(), sound.Frames());
 */
class NAudioSampleData {
public:
    NString name;
    int sourceBits = 16;  // for each sample in the file that the sound comes from
    bool isSourceFloat = false;
    float fullScale = 0;  // in NAF files: the value of the largest integer
    /** What other parts of the program keep with the sound, at any sample rate. */
    NAttachments attachments;

    /** A silent sound. Throws for absurd numbers of channels and sample rates. */
    explicit NAudioSampleData(int channels = 1, double sampleRate = 44100, std::int64_t frames = 0);

    int Channels() const { return channels_; }
    int Frames() const { return frames_; }
    double SampleRate() const { return sampleRate_; }

    std::span<float> Channel(int channel) { return {samples_[channel].data() + 1, Size()}; }
    std::span<const float> Channel(int channel) const { return {samples_[channel].data() + 1, Size()}; }

    /** Adds silence to the end. */
    void AddFrames(std::int64_t frames);
    /** Makes room for so many frames in all, so that adding them moves none. */
    void Reserve(std::int64_t frames);

    enum class Quality { Fast, High };

    /** Converts the sound to another sample rate. Throws when one of the two is absurd. */
    void Resample(double sampleRate, Quality quality = Quality::Fast);

    /**
     * Fills `count` frames from `start` on with another sound of as many channels, played from a position and
     * with a step, both in its frames. Before its start and after its end there is silence. Returns the
     * position where the next stretch goes on.
     */
    double Render(int start, int count, const NAudioSampleData& source, double position, double step,
                  float gain = 1);

    /** Reads a channel at position, position + step ... with cubic interpolation. */
    void ReadInterpolated(std::span<float> destination, int channel, double position, double step) const;

private:
    static constexpr int mostChannels = 8;
    static constexpr std::int64_t mostSamples = 1 << 30;  // 4 GB: a few bytes of FLAC can tell of hours
    static constexpr int guards = 3;  // zeros for interpolation: one before the samples, two behind them

    std::size_t Size() const { return static_cast<std::size_t>(frames_); }
    std::size_t SizeWithGuards(std::int64_t frames) const;
    void RenderSinc(const NAudioSampleData& source, double step);

    int channels_;
    int frames_ = 0;
    double sampleRate_;
    std::array<std::vector<float>, mostChannels> samples_;
};
