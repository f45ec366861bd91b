/*
 * Turns the settings of bands and cuts into banks of biquad sections, runs sound through them and
 * tells their gain at a frequency. Changed settings have no effect until Update designs the
 * sections anew. Process and ProcessSolo only read these banks and keep the past of the sound in a
 * State from the caller, so one equalizer can serve several channels. The solo has a bank of its
 * own, which GetGainDb describes in place of the others while a solo is on.
 */
#include "dsp/NEqualizer.h"

#include <complex>

using NAudioFilters::DesignSection;
using NAudioFilters::FilterType;

NEqualizer::NEqualizer() {
    for (int i = 0; i < bandCount; ++i) {
        // Three decades in seven equal steps, with both ends left free: the first band comes to
        // about 54 Hz, the fourth to 1036 Hz and the last to 7455 Hz.
        bands[i].x = std::lerp(NLog10Of20, NLog10Of20000, (i + 1.0) / (bandCount + 1));
        bands[i].isEnabled = i == 3;
    }
    bands.front().type = FilterType::LowShelf;
    bands.back().type = FilterType::HighShelf;
    areas.SetAttribute("MaximizeRows", 1);
}

template <class Cut>
static void SetCut(NEqualizer::CutBank& bank, FilterType type, const Cut& cut, double sampleRate) {
    // The slope goes on as the number of its enumerator, 0 for 6 dB an octave up to 10 for 120, so
    // the order of those enums matters.
    bank.SetCascade(type, std::pow(10, cut.x), sampleRate, static_cast<int>(cut.slope));
}

void NEqualizer::Update(double sampleRate) {
    // Comes first, since UpdateSolo and AddBand design with the stored rate.
    sampleRate_ = sampleRate;
    UpdateSolo();
    bandSections_.Clear(sampleRate);
    lowCutSections_.Clear(sampleRate);
    highCutSections_.Clear(sampleRate);
    for (const NEqualizerBand& band : bands)
        if (IsHeard(band)) AddBand(band);
    // Nothing is cut at the ends of what people hear.
    if (lowCut && std::pow(10, lowCut->x) >= 21)
        SetCut(lowCutSections_, FilterType::HighPass, *lowCut, sampleRate);
    // Store clamps to 20000 Hz, and the power of a logarithm may round to just below that. The
    // margin of 1 Hz still takes it for no cut.
    if (highCut && std::pow(10, highCut->x) <= 19999)
        SetCut(highCutSections_, FilterType::LowPass, *highCut, sampleRate);
}

/** The last solo stays, since it may still fade out. */
void NEqualizer::UpdateSolo() {
    // Listening to a range goes before the selected band. The index must be below bandCount, as it
    // is used unchecked.
    const bool isBand = autoListens && selectedBand >= 0;
    isSolo_ = listening || isBand;
    if (!isSolo_) return;
    soloSections_.Clear(sampleRate_);
    if (!listening) {
        if (IsHeard(bands[selectedBand])) AddSoloBand(bands[selectedBand]);
        return;
    }
    // Borrows the scale of a band's width, where 0 gives a Q of 20 and 1 a Q of 0.05.
    const double q = NEqualizerBand{.width = listening->width}.Q();
    soloSections_.Add(DesignSection(FilterType::BandPass, 0, listening->frequency, sampleRate_, q));
}

void NEqualizer::AddSection(FilterType type, double gainDb, double frequency, double q) {
    bandSections_.Add(DesignSection(type, gainDb, frequency, sampleRate_, q));
}

/** A section for each order. */
template <class Bank> static void AddSlope(Bank& bank, const NEqualizerBand& band, double sampleRate) {
    const NBiquadTaps taps = DesignSection(band.type, 0, band.Frequency(), sampleRate, band.Q());
    for (int i = 0; i <= band.order; ++i) bank.Add(taps);
}

void NEqualizer::AddBand(const NEqualizerBand& band) {
    if (!band.HasGain()) return AddSlope(bandSections_, band, sampleRate_);

    constexpr double leastGain = 0.001;  // of sections that are worth their time
    const double frequency = band.Frequency(), ratio = std::pow(2, band.harmonicsSemitones / 12);
    double gain = gainScale * band.y, q = band.Q();
    if (std::abs(gain) < leastGain) return;
    AddSection(band.type, gain, frequency, q);
    for (int i = 0; i < band.harmonicsLimit; ++i) {
        gain *= band.harmonicsDepth;
        if (band.areHarmonicsLinear) q += (20 - q) * 0.1;
        // With 12 semitones the ratio is 2. A band at 1000 Hz then has linear harmonics at 2000,
        // 3000 and 4000 Hz, others at 2000, 4000 and 8000 Hz.
        const double factor = band.areHarmonicsLinear ? std::pow(i + 2, ratio - 1) : std::pow(ratio, i + 1);
        // Ends the loop instead of skipping one: with a depth within -1 to 1 and a ratio above 1,
        // gains never grow and frequencies only rise. A harmonic that is switched off still counts
        // for the gain and Q of the next.
        if (std::abs(gain) < leastGain || frequency * factor >= sampleRate_ / 2) return;
        if (band.harmonicSwitches[i]) AddSection(band.type, gain, frequency * factor, q);
    }
}

/** Passes what the band changes. */
void NEqualizer::AddSoloBand(const NEqualizerBand& band) {
    const bool isNotch = band.type == FilterType::Notch;
    if (!band.HasGain() && !isNotch) return AddSlope(soloSections_, band, sampleRate_);

    // At the frequency of the band, the section less what went in has the gain of the band.
    const double gain = std::abs(20 * std::log10(std::pow(10, gainScale * band.y / 20) + 1));
    // Taking a from b subtracts 1 from the response b / a. For a peak of 12 dB, a factor of 3.98,
    // the section is designed with 4.98, or 13.95 dB, and 3.98 remains. For a notch, what it
    // removes remains.
    NBiquadTaps taps = DesignSection(band.type, gain, band.Frequency(), sampleRate_, band.Q());
    taps.b0 -= taps.a0;
    taps.b1 -= taps.a1;
    taps.b2 -= taps.a2;
    soloSections_.Add(taps);
}

double NEqualizer::GetGainDb(double frequency) const {
    const std::complex<double> delay = std::polar(1.0, -2 * std::numbers::pi * frequency / sampleRate_);
    const auto getPower = [&delay](double tap0, double tap1, double tap2) {
        // Evaluates a polynomial in the delay of one sample on the unit circle, and squares its
        // magnitude.
        return std::norm(tap0 + (tap1 + tap2 * delay) * delay);
    };
    double power = 1;
    const auto pass = [&](const auto& bank) {
        for (int i = 0; i < bank.count; ++i) {
            const NBiquadTaps& taps = bank.sections[i].Taps();
            power *= getPower(taps.b0, taps.b1, taps.b2) / getPower(taps.a0, taps.a1, taps.a2);
        }
    };
    if (isSolo_) {
        pass(soloSections_);
    } else {
        pass(bandSections_);
        pass(lowCutSections_);
        pass(highCutSections_);
    }
    // The product is one of powers, hence 10 and not 20. Without sections it stays 1, which gives
    // 0 dB.
    return 10 * std::log10(power);
}

void NEqualizer::Process(State& state, float* destination, const float* source, int count) const {
    // Only the first bank reads the source. The cuts work in place on its result.
    bandSections_.Process(state.bands, destination, source, count);
    lowCutSections_.Process(state.lowCut, destination, destination, count);
    highCutSections_.Process(state.highCut, destination, destination, count);
}

void NEqualizer::ProcessSolo(State& state, float* destination, const float* source, int count) const {
    soloSections_.Process(state.solo, destination, source, count);
}

void NEqualizer::Store(const NXMLStoreContext& context) {
    NXMLItem& graph = context.item.GetOrAddSubItem("Graph");
    NXMLItem& storedAreas = context.item.GetOrAddSubItem("Areas");
    if (context.isStoring) {
        // Old points go first, or each storing would add six more.
        graph.subItems.clear();
        for (NEqualizerBand& band : bands) band.Store(NSaveTo(graph.AddSubItem("point")));
        storedAreas = areas;
    } else {
        // Bands without a point get their default frequency and type back, not those of the
        // settings before. Points beyond the sixth are ignored.
        bands = NEqualizer().bands;
        for (NEqualizerBand& band : bands) band.isEnabled = false;
        auto band = bands.begin();
        for (NXMLItem& point : graph.SubItems("point"))
            if (band != bands.end()) (band++)->Store(NLoadFrom(point));
        areas = storedAreas;
    }
    context.Store("AutoListenEnabled", autoListens, false);
    if (lowCut) {
        context.Store("HighPassF", lowCut->x, NLog10Of20);
        context.Store("HighPassType", lowCut->slope);
        lowCut->x = std::clamp(lowCut->x, NLog10Of20, NLog10Of20000);
    }
    if (highCut) {
        context.Store("LowPassF", highCut->x, NLog10Of20000);
        context.Store("LowPassType", highCut->slope);
        highCut->x = std::clamp(highCut->x, NLog10Of20, NLog10Of20000);
    }
}
