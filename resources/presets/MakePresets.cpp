#include <cmath>
#include <cstdio>

#include "compressor/NBrevane.h"
#include "module/ModuleEntry.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "streams/NEncoding.h"

/**
 * Writes the presets that come with the plug-in, as the running compressor stores them:
 *
 *     make-presets FILE
 */
struct Preset {
    const char* name;
    double thresholdDb, ratio;
    double attackMs, releaseMs, rmsMs;
    double outputDb;  // brings the loudness back
    struct Refinements {
        double knee = 0.25;
        double mix = 1;
        const char* mode = "Default";
        bool looksAhead = false;
        double lowCutHz = 0;  // of what the detector hears
    } more = {};
};

/** For tracks that are at -18 dB on average. */
static constexpr Preset presets[] = {
    {"Vocals - lead", -24, 3, 8, 120, 5, 5.5, {.knee = 0.5}},
    {"Vocals - spoken word", -27, 4, 5, 200, 10, 8, {.knee = 0.5, .lowCutHz = 120}},
    {"Vocals - slow leveller", -32, 2, 60, 800, 50, 6, {.knee = 0.75, .mode = "Psycho-acoustic"}},
    {"Vocals - softer sibilants", -34, 4, 1, 40, 1, 0, {.looksAhead = true, .lowCutHz = 5000}},
    {"Drums - bus", -23, 2.5, 25, 90, 5, 2, {.lowCutHz = 90}},
    {"Drums - snare with punch", -20, 4, 20, 60, 0, 3},
    {"Drums - tight kick", -18, 5, 10, 50, 0, 3, {.knee = 0.1}},
    {"Drums - parallel smash", -32, 8, 0, 60, 0, 16, {.mix = 0.35}},
    {"Steady bass", -22, 3.5, 5, 200, 10, 6, {.mode = "Super-smooth"}},
    {"Acoustic guitar", -23, 3, 15, 150, 5, 4.5, {.knee = 0.5}},
    {"Sustained guitar", -29, 6, 5, 400, 10, 11},
    {"Mix - glue", -19, 2, 30, 150, 10, 2.5, {.knee = 1, .lowCutHz = 60}},
    {"Mix - gentle mastering", -24, 1.3, 40, 400, 50, 2.5, {.knee = 1, .mode = "Super-smooth"}},
    {"Mix - limiter", -3, 20, 0, 60, 0, 0, {.knee = 0}},
};

static void SetUp(NBrevane& compressor, const Preset& preset) {
    compressor[NBrevane::Threshold].Set(std::pow(10, preset.thresholdDb / 40));
    compressor[NBrevane::Ratio].Set(preset.ratio);
    compressor[NBrevane::Knee].Set(preset.more.knee);
    compressor[NBrevane::Attack].Set(preset.attackMs / 1000);
    compressor[NBrevane::Release].Set(preset.releaseMs / 1000);
    compressor[NBrevane::RMSLength].Set(preset.rmsMs / 1000);
    compressor[NBrevane::Mode].Set(*compressor[NBrevane::Mode].Parse(NString::Borrow(preset.more.mode)));
    compressor[NBrevane::GainOut].Set(preset.outputDb);
    compressor[NBrevane::DryWet].Set(preset.more.mix);
    compressor.looksAhead = preset.more.looksAhead;

    NSideChainFilter& sideChain = compressor.Processor().options.sideChain;
    sideChain.isEnabled = sideChain.isEqualized = preset.more.lowCutHz > 0;
    sideChain.equalizer = NEqualizer();
    if (sideChain.isEqualized)
        sideChain.equalizer.bands[0] = {.x = std::log10(preset.more.lowCutHz),
                                        .type = NAudioFilters::FilterType::HighPass};
    compressor.UpdateSideChain();
    compressor.Prepare(2, 48000);
}

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

int main(int, char** arguments) {
    const NModuleHold module = NEnsureModule();
    NTarvikAudioEffectPlugin plugin("NBrevane", "Tarvik", NBrevaneAudioEffectPluginInterface);
    auto& compressor = static_cast<NBrevane&>(plugin.EffectHost().Effect());

    NXMLItem root("NBrevanepresets");
    for (const Preset& preset : presets) {
        SetUp(compressor, preset);
        NXMLItem& item = root.AddSubItem("preset");
        plugin.StoreSettings(NSaveTo(item));
        item.DeleteSubItemsNamed("LoudnessDistribution");  // what the user measures goes on
        item.SetAttribute("name", NString::Borrow(preset.name));
        item.SetAttribute("ExchangeIndex", 0);  // they are not the user's own, to be sent to others
    }
    try {
        root.SaveCompressedToFile(NFromUTF8(arguments[1]));
    } catch (const NException& exception) {
        std::fprintf(stderr, "make-presets: %s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
    return 0;
}
