#include "dsp/NSideChainFilter.h"

#include "dsp/NForEachPiece.h"

using NAudioFilters::DesignSection;
using NAudioFilters::FilterBank;
using NAudioFilters::FilterType;

namespace {

struct Section {
    FilterType type;
    double frequency, q, gainDb = 0;
};

constexpr Section psychoAcoustic[] = {{FilterType::HighPass, 93.999, 0.273167},
                                      {FilterType::LowShelf, 22.2719, 0.457839, -17.494531},
                                      {FilterType::Peak, 1371.286, 2.248291, -3},
                                      {FilterType::HighShelf, 6396.523, 0.41, 13.152}};

constexpr Section inPhase[] = {{FilterType::AllPass, 11629.519168, 0.089854},
                               {FilterType::AllPass, 13678.52373, 0.282245},
                               {FilterType::AllPass, 10391.091572, 0.365443},
                               {FilterType::AllPass, 72.411621, 0.289566}};

constexpr Section quadrature[] = {{FilterType::AllPass, 14284.124297, 0.186869},
                                  {FilterType::AllPass, 16529.744963, 0.106929},
                                  {FilterType::AllPass, 15265.468762, 0.432385},
                                  {FilterType::AllPass, 222.787805, 0.342432}};

}  // namespace

static void Design(FilterBank<4>& bank, std::span<const Section, 4> sections, double sampleRate) {
    bank.Clear(sampleRate);
    for (const auto& [type, frequency, q, gainDb] : sections)
        bank.Add(DesignSection(type, gainDb, frequency, sampleRate, q));
}

void NSideChainFilter::Update(double sampleRate) {
    Design(prefilter_, psychoAcoustic, sampleRate);
    Design(inPhase_, inPhase, sampleRate);
    Design(quadrature_, quadrature, sampleRate);

    limits_.Clear(sampleRate);
    if (isEnabled && maximumFrequency < 19999)
        limits_.Add(DesignSection(FilterType::LowPass, 0, maximumFrequency, sampleRate, maximumQ));
    if (isEnabled && minimumFrequency > 21)
        limits_.Add(DesignSection(FilterType::HighPass, 0, minimumFrequency, sampleRate, minimumQ));

    equalizer.Update(sampleRate);
}

void NSideChainFilter::State::FollowSwitches(const NSideChainFilter& filter) {
    const auto follow = [](bool& wasOn, bool isOn, auto&... pasts) {
        if (isOn && !wasOn) (std::ranges::for_each(pasts, &NVectorFilterState::Forget), ...);
        wasOn = isOn;
    };
    follow(isPsychoAcoustic, filter.isPsychoAcoustic, prefilter);
    follow(isLimited, filter.limits_.count > 0, limits);
    follow(isThreePhase, filter.isThreePhase, inPhase, quadrature);
    follow(isEqualized, filter.isEqualized, equalizer.bands, equalizer.lowCut, equalizer.highCut,
           equalizer.solo);
}

void NSideChainFilter::Process(State& state, float* destination, const float* source, int count) const {
    if (destination != source) std::copy_n(source, count, destination);
    if (isPsychoAcoustic) prefilter_.Process(state.prefilter, destination, destination, count);
    limits_.Process(state.limits, destination, destination, count);
    if (isEqualized) equalizer.Process(state.equalizer, destination, destination, count);
    if (isThreePhase) ComputeEnvelope(state, destination, count);
}

/** The mean magnitude in four phases, which hardly changes within a cycle of the sound. */
void NSideChainFilter::ComputeEnvelope(State& state, float* sound, int count) const {
    constexpr float share = 0.35355339f, diagonal = 0.70710678f;
    NForEachPiece(count, [&](int start, int size) {
        float a[NLongestPiece], b[NLongestPiece];
        float* piece = sound + start;
        inPhase_.Process(state.inPhase, a, piece, size);
        quadrature_.Process(state.quadrature, b, piece, size);
        for (int i = 0; i < size; ++i) {
            const float diagonals = std::abs(a[i] + b[i]) + std::abs(a[i] - b[i]);
            piece[i] = share * (std::abs(a[i]) + std::abs(b[i]) + diagonal * diagonals);
        }
    });
}

void NSideChainFilter::Store(const NXMLStoreContext& context) {
    context.Store("EnabledSideChain", isEnabled);
    context.Store("SideChainMinF", minimumFrequency);
    context.Store("SideChainMaxF", maximumFrequency);
    context.Store("SideChainResonance", maximumQ);
    context.Store("SideChainMaxQ", minimumQ);
    context.Store("DynamicsPsychoAcousticPrefiltering", isPsychoAcoustic);
    context.Store("ThreePhaseFiltering", isThreePhase);
    context.Store("SideChainEqEnabled", isEqualized);
    equalizer.Store(context.In("SideChainEq"));

    for (double* frequency : {&minimumFrequency, &maximumFrequency})
        *frequency = std::clamp(*frequency, 20.0, 20000.0);
    for (double* q : {&minimumQ, &maximumQ}) *q = std::clamp(*q, 0.05, 20.0);
}
