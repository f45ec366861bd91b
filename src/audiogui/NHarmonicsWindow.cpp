#include "audiogui/NHarmonicsWindow.h"

#include "audiofile/NLoadAudioFile.h"
#include "audiogui/NChooseAudioFile.h"
#include "core/NRandom.h"
#include "core/NTranslate.h"
#include "gui/controls/NMultiLineEdit.h"
#include "gui/controls/NOkCancelButtons.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NStyle.h"
#include "gui/dialogs/NTellFailure.h"
#include "gui/graphs/NScales.h"
#include "module/NHelpText.h"

using Settings = NSignalGeneratorSettings;

static constexpr NString helpClass = "NHarmonicsWindow";
static NString Help(const NString& about) { return NHelpText(helpClass, about); }

struct NHarmonicsWindow::Number {
    NString caption;
    double Settings::*number;
    double minimum = 0;
    double byDefault = 0;
};

static NLineGraph::Value MakePosition(const NEditSource<NSignalGenerator>& source) {
    const auto get = [&source] { return source.Read(&Settings::samplePosition); };
    const auto set = [&source](double place) {
        source.Edit([place](NSignalGenerator& generator) { generator.samplePosition = place; });
    };
    return {get, set, [get] { return NFormatPercentage(get()); }};
}

/** New harmonics follow from each change. */
NHarmonicsWindow::NHarmonicsWindow(NControl& owner, const Source& source)
    : NWindow(&owner, "NSignalGeneratorHarmonicsGenerator", NTranslate("Harmonics generator")),
      source_{source.object, source.lock,
              [this, edit = source.edit](const std::function<void()>& change) {
                  edit([&] {
                      change();
                      source_.object.GenerateHarmonics();
                  });
                  ShowSound();
              }},
      sliders_(source_, helpClass),
      places_(NPercentScale(0, 100, 20)),
      levels_(NPercentScale(-100, 100, 50)),
      position_(NAxis::X, NStdColor::Green, MakePosition(source_)) {
    SetCaptionType(NCaptionType::Normal);
    SetHelp(NHelpText(helpClass));
    SetSize(GetStyle().Scale(NSize{927, 535}));
    closesOnDeactivation = false;
    savesChildrenState = false;
    AddGenerator();
    AddAnalyzer();
    const NCloseButton close(*this);
    AddReport();
    AddGraphs();
    Actualise();
}

NContainer& NHarmonicsWindow::AddPanel(NLayout& layout, const NString& caption,
                                       std::span<const Number> numbers) {
    NContainer& panel =
        NContainer::AddPanel(*this, layout, caption, NTranslate(caption), NCaptionType::Small);
    panel.SetHelp(Help(caption));
    panel.SetShowHelp(0);
    for (const auto& [label, number, minimum, byDefault] : numbers)
        sliders_.Add(panel, label, source_.object.*number, {.minimum = minimum, .byDefault = byDefault});
    return panel;
}

void NHarmonicsWindow::AddGenerator() {
    static constexpr Number generated[] = {{"Harmonicity", &Settings::harmonicity, -1, 0.5},
                                           {"Slope", &Settings::slope, -1, -0.5},
                                           {"Fullness", &Settings::fullness, 0, 0.5},
                                           {"Fundamental minimum", &Settings::fundamentalMinimum, 0, 0.75}};
    static constexpr Number processed[] = {{"Sharpen", &Settings::sharpen, -1},
                                           {"Noise", &Settings::noise},
                                           {"Clean", &Settings::clean},
                                           {"Compress", &Settings::compress},
                                           {"Harmonize", &Settings::harmonize}};
    auto& grid = AddLayout<NLayoutGrid>(2);
    grid.columnGroupCount = 1;
    NContainer& panel = AddPanel(grid, "Generator", generated);
    auto& seed = panel.Add<NButton>("NewSeed", NTranslate("Random seed"));
    seed.SetHelp(Help("Random seed"));
    seed.OnClick.Connect<&NHarmonicsWindow::ChangeSeed>(this);
    panel.AddLayout<NLayoutTop>().AddControl(seed);
    AddPanel(grid, "Post-processor", processed);
}

void NHarmonicsWindow::AddAnalyzer() {
    NContainer& panel = AddPanel(AddLayout<NLayoutTop>(), "Sample analyzer", {});
    auto& grid = panel.AddLayout<NLayoutGrid>(3);
    sliders_.Add(panel, "Sample ratio", source_.object.sampleRatio, {.byDefault = 1});
    auto& load = panel.Add<NButton>("File", NTranslate("Load file"));
    load.placement.ratio.width = 0;
    load.SetHelp(Help("Load file"));
    load.OnClick.Connect<&NHarmonicsWindow::ChooseFile>(this);
    grid.AddControl(load);
}

void NHarmonicsWindow::AddReport() {
    report_ = &Add<NMultiLineEdit>("Log", NString(), false);
    report_->SetReadOnly(true);
    report_->rowCount = 2;
    report_->placement.ratio.height = 0;
    AddLayout<NLayoutBottom>().AddControl(*report_);
}

void NHarmonicsWindow::AddGraphs() {
    auto& graphs = AddLayout<NLayoutHorizontal>();
    NGraphEditor& sound = AddGraph("Sample");
    sound.AddGraph(position_);
    sound.AddGraph(sound_);
    graphs.AddControl(sound);
    NGraphEditor& period = AddGraph("Period");
    period.AddGraph(period_);
    graphs.AddControl(period);
}

NGraphEditor& NHarmonicsWindow::AddGraph(const NString& caption) {
    auto& graph = Add<NGraphEditor>(caption);
    graph.SetCaption(NTranslate(caption), NCaptionType::Small);
    graph.SetHelp(Help(caption));
    graph.minimalClientSize = {250, 150};
    graph.horizontal.marks = &places_;
    graph.vertical.marks = &levels_;
    graph.SetRange({{0, -1}, {1, 1}});
    return graph;
}

// The sound

static void SetSound(NSignalGenerator& generator, const NString& path, const NAudioSampleData& sound) {
    const std::span<const float> samples = sound.Channel(0);
    generator.sourceSample = std::make_shared<std::vector<float>>(samples.begin(), samples.end());
    generator.sourceSampleRate = sound.SampleRate();
    generator.sampleFilePath = path;
}

void NHarmonicsWindow::ChooseFile() {
    NTellFailure(*this, [this] {
        const auto path = NChooseAudioFile(*this, "AudioFileAnalysis", NTranslate("Analyse audio file"));
        if (!path) return;
        const NAudioSampleData sound = NLoadAudioFile(*path);
        source_.Edit([&](NSignalGenerator& generator) { SetSound(generator, *path, sound); });
    });
}

/** Songs keep only the path of the sound, and its harmonics. */
void NHarmonicsWindow::LoadMissingSound() {
    const NString path = source_.Read([](const NSignalGenerator& generator) {
        return generator.sourceSample ? NString() : generator.sampleFilePath;
    });
    if (path.IsEmpty()) return;
    NGuard([&] {
        const NAudioSampleData sound = NLoadAudioFile(path);
        const NScopedLock guard(source_.lock);
        SetSound(source_.object, path, sound);
    });
}

void NHarmonicsWindow::ChangeSeed() {
    source_.Edit([](NSignalGenerator& generator) { generator.seed = NNextGeneratorSeed(); });
}

void NHarmonicsWindow::Actualise() {
    sliders_.Actualise();
    LoadMissingSound();
    ShowSound();
}

void NHarmonicsWindow::ShowSound() {
    sound_.SetSound({source_.Read(&NSignalGenerator::sourceSample)});
    period_.SetPeriod(source_.Read([](const NSignalGenerator& generator) {
        const std::span<const float> period = generator.SourcePeriod();
        return std::vector(period.begin(), period.end());
    }));
    report_->SetExactText(source_.Read(&NSignalGenerator::SourceReport));
}
