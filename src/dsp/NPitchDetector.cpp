#include "dsp/NPitchDetector.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/NRound.h"
#include "vector/FloatRoutines.h"
#include "vector/VectorComplex.h"

// Where the fundamental is looked for, whichever pitches are reported. In Hz.
static constexpr double lowestSearched = 50, highestSearched = 2000;

NPitchDetector::NPitchDetector(double sampleRate, const NPitchDetectorSettings& settings)
    : settings_(settings),
      binWidth_(sampleRate / frameLength),
      lowestBin_(static_cast<int>(std::min(lowestSearched / binWidth_, binCount - 1.0))),
      highestBin_(static_cast<int>(std::min(highestSearched / binWidth_, binCount - 1.0))),
      framesToConfirm_(static_cast<int>(NRound(sampleRate / hop * settings.confirmationTime))) {
    const double secondsPerReport = hop / sampleRate * std::max(framesToConfirm_, 1);
    mostChange_ = (20 * std::pow(settings.agility, 4) + 0.01) * secondsPerReport;
    window_.Build(frameLength, NSignalWindowType::Hann);
    fft_.SetSize(frameLength);
}

void NPitchDetector::Feed(std::span<const float> samples) {
    while (!samples.empty()) {
        const std::size_t count = std::min<std::size_t>(samples.size(), frameLength - position_);
        std::ranges::copy(samples.first(count), &frame_[position_]);
        samples = samples.subspan(count);
        position_ += static_cast<int>(count);
        if (position_ < frameLength) return;

        AnalyzeFrame();
        std::copy(frame_.begin() + hop, frame_.end(), frame_.begin());
        position_ = frameLength - hop;
    }
}

void NPitchDetector::AnalyzeFrame() {
    NMultiplyFloats(spectrum_.data(), frame_.data(), window_.Weights().data(), frameLength);
    fft_.Forward(spectrum_.data());
    lastPhases_ = phases_;
    NVectorPhaseComplex(phases_.data(), spectrum_.data(), binCount);
    NVectorMagnitudeComplex(magnitudes_.data(), spectrum_.data(), binCount);

    const float strongest = NMaxAbsFloats(magnitudes_.data(), binCount);
    constexpr float silence = 1;
    if (strongest < std::max<double>(silence, settings_.threshold * binCount)) return;
    const int bin = FindFundamental();
    if (bin <= 0) return;
    const double frequency = MeasureFrequency(bin);
    if (frequency >= settings_.lowestFrequency && frequency <= settings_.highestFrequency) Confirm(frequency);
}

/** More precise than the bins are wide: a frequency beside the middle of its bin turns the phase. */
double NPitchDetector::MeasureFrequency(int bin) const {
    constexpr double turn = 2 * std::numbers::pi, turnsPerHop = double{hop} / frameLength;
    const double turned = phases_[bin] - lastPhases_[bin] - bin * turnsPerHop * turn;
    return (bin + std::remainder(turned, turn) / turn / turnsPerHop) * binWidth_;
}

// The fundamental

int NPitchDetector::FindFundamental() {
    // At first only the peaks count.
    scores_ = {};
    for (int i = 1; i + 1 < binCount; ++i)
        if (magnitudes_[i] > magnitudes_[i - 1] && magnitudes_[i] > magnitudes_[i + 1])
            scores_[i] = magnitudes_[i];
    const int strongest = FindStrongest(lowestBin_);
    return PreferLowerOctave(FindStrongest(MultiplyHarmonics(strongest)));
}

int NPitchDetector::FindStrongest(int from) const {
    if (from >= highestBin_) return from;
    return static_cast<int>(std::max_element(&scores_[from], &scores_[highestBin_]) - scores_.data());
}

/**
 * Where there is something below the strongest bin, that bin may be a harmonic. Bins whose own harmonics are
 * strong, too, then score higher. Returns the lowest bin that can be the fundamental.
 */
int NPitchDetector::MultiplyHarmonics(int strongest) {
    const float least = 0.01f * scores_[strongest];
    const auto isHeard = [least](float magnitude) { return magnitude >= least; };
    const auto below = std::span(scores_).subspan(lowestBin_, std::max(strongest - 1 - lowestBin_, 0));
    if (std::ranges::none_of(below, isHeard)) return strongest;

    const auto first = std::find_if(&magnitudes_[lowestBin_], &magnitudes_[strongest], isHeard);
    const int lowest = static_cast<int>(first - magnitudes_.data());
    // A harmonic may lie beside the multiple of a bin, since the fundamental may lie beside its middle.
    const auto findHarmonic = [this](int fundamental, int number) {
        const float* const bin = &magnitudes_[number * fundamental];
        return *std::max_element(bin - number / 2, bin + number / 2 + 1);
    };
    scores_ = {};
    for (int i = std::max(lowest, 1); 4 * i + 2 < binCount; ++i)
        if (i >= strongest || isHeard(magnitudes_[i]))
            scores_[i] = magnitudes_[i] * findHarmonic(i, 2) * findHarmonic(i, 3) * findHarmonic(i, 4);
    return lowest;
}

int NPitchDetector::PreferLowerOctave(int bin) const {
    if (bin < 2 * lowestBin_) return bin;
    const int half = bin / 2;
    for (const int candidate : {half, half + 1, half - 1})
        if (candidate >= 0 && scores_[candidate] >= 0.1f * scores_[bin]) return candidate;
    return bin;
}

// Reports

void NPitchDetector::Confirm(double frequency) {
    if (framesToConfirm_ <= 0) return Report(frequency);
    const bool persists = frequency >= 0.8 * candidate_ && frequency <= 1.25 * candidate_;
    candidate_ = frequency;
    if (persists && --framesLeft_ > 0) return;
    framesLeft_ = framesToConfirm_;
    if (persists) Report(frequency);
}

void NPitchDetector::Report(double frequency) {
    if (settings_.agility < 1 && pitch_ >= 1) {
        const double change = std::log10(frequency / pitch_);
        frequency = pitch_ * std::pow(10, std::clamp(change, -mostChange_, mostChange_));
    }
    pitch_ = frequency;
}
