#include <cmath>
#include <cstdio>

#include "audiogui/NAdvancedShapeWindow.h"
#include "audiogui/NEnvelopePointMenu.h"
#include "audiogui/NEnvelopeWindow.h"
#include "audiogui/NHarmonicsWindow.h"
#include "audiogui/NSignalGeneratorEditor.h"
#include "audiogui/NSoundGraph.h"
#include "audiogui/NStepSequencerWindow.h"
#include "editor/NPluginParameters.h"
#include "gui/core/NLayoutGrid.h"
#include "gui/core/NWindow.h"
#include "gui/core/NWindows.h"
#include "gui/dialogs/NEditTextDialog.h"
#include "gui/dialogs/NFileDialog.h"
#include "gui/dialogs/NMessageDialogWindow.h"
#include "gui/dialogs/NNoteWindow.h"
#include "gui/dialogs/NProgressWindow.h"
#include "gui/draw/NDrawer.h"
#include "gui/draw/NPNGCodec.h"
#include "gui/lists/NMenu.h"
#include "gui/style/NTexturedStyle.h"
#include "module/ModuleEntry.h"
#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "plugin/NTarvikAudioEffectPlugin.h"
#include "presets/NPluginPresets.h"
#include "streams/NEncoding.h"
#include "streams/NStdFileStream.h"
#include "tests/editor/ManyParameters.h"
#include "tests/gui/ReferencePage.h"
#include "xml/NXMLItem.h"

std::unique_ptr<NModule> NCreateModuleInstance() { return std::make_unique<NModule>(); }

static NBitmap Paint(NWindow& window) {
    window.Show();
    Pump();
    return window.GetPicture();
}

/** One behind the other. */
static NBitmap Join(const std::vector<NBitmap>& pictures, NAxis axis) {
    NSize size;
    for (const NBitmap& picture : pictures) {
        const int extent = Along(size, axis) + Along(picture.GetSize(), axis);
        size = size | picture.GetSize();
        Along(size, axis) = extent;
    }
    NBitmap sheet(size);
    NDrawer drawer(sheet);
    NPoint place;
    for (const NBitmap& picture : pictures) {
        drawer.BitBlt(NRect::Of(place, picture.GetSize()), picture, {}, 255, NColorOp::Copy);
        Along(place, axis) += Along(picture.GetSize(), axis);
    }
    return sheet;
}

/** The small windows that open over all others. */
static NBitmap PaintDialogs() {
    std::vector<NBitmap> pictures;
    NMessageDialogWindow question(nullptr, "Question", "Are you sure you want to delete the selected preset?",
                                  NStdBitmap::Question);
    question.AddButton(NButton::Kind::Yes, false);
    question.AddButton(NButton::Kind::No, true);
    pictures.push_back(Paint(question));

    NEditTextDialog entry(nullptr, "-18.2 dB",
                          {.info = "Enter new value", .filter = &NCharFilter::FloatFilter});
    entry.savesStateFile = false;
    pictures.push_back(Paint(entry));
    NFileDialog file(nullptr, "file", "Export preset directory", NFileDialog::Mode::Save,
                     {{"Preset directories", {"npresets"}}});
    file.savesStateFile = false;
    file.SetPath(SKIN);
    file.SetFileName("Vocals");
    pictures.push_back(Paint(file));

    NNoteWindow note(nullptr, "note", {}, "We answer all questions within a few days.");
    note.savesStateFile = false;
    pictures.push_back(Paint(note));
    NNoteWindowWithAttachement submission("submission");
    submission.savesStateFile = false;
    pictures.push_back(Paint(submission));

    NProgressWindow progress(nullptr, "Analysing...");
    progress.SetStep("Vocal, lead.wav", 0, 100);
    progress.SetProgress(42);
    pictures.push_back(Paint(progress));
    return Join(pictures, NAxis::Y);
}

/** The parameters of an effect in each mode of the editor. */
static NBitmap PaintParameters() {
    NTarvikAudioEffectPlugin plugin("Gallery", "Tarvik", ManyParameters::Interface);
    auto& parameters = static_cast<ManyParameters&>(plugin.EffectHost().Effect()).all;
    NLastPreset last;
    const auto presets = NMakeGroupPresets(plugin, ManyParameters::Tone1, "Gallery", last);
    parameters[ManyParameters::Tone1].presets = presets.get();
    for (const auto parameter : {ManyParameters::Loud, ManyParameters::Tone1, ManyParameters::Sync1})
        parameters[parameter].Set(1);

    std::vector<NBitmap> pictures;
    for (const auto mode : {NEditorMode::Sliders, NEditorMode::Knobs, NEditorMode::Buttons}) {
        NWindow window(nullptr, "Parameters", ToString(mode));
        window.savesStateFile = false;
        window.SetClientControl(&window.Add<NPluginParameters>("parameters", plugin, mode));
        pictures.push_back(Paint(window));
    }
    return Join(pictures, NAxis::Y);
}

static NBitmap PaintMenu() {
    NMenu menu;
    menu.AddItem("Settings", "Displays settings defining mostly audio quality.", NStdIcon::Process);
    menu.AddItem("Copy", NStdIcon::ClipboardCopy);
    menu.AddSeparator();
    menu.AddItem("Colours").AddSubmenu();
    return Paint(menu);
}

/** Its points are selected, locked, or rounded. */
static NEnvelope MakeEnvelope() {
    using Point = NEnvelope::ControlPoint;
    constexpr std::uint8_t selected = Point().flags | Point::IsSelected,
                           locked = Point().flags | Point::IsLocked;
    NEnvelope envelope;
    envelope.minY = -1;
    envelope.points = {
        {.curvature = -0.5},
        {.x = 0.16, .y = 0.87, .curvature = 0.5, .flags = selected, .smoothX1 = 0.7},
        {.x = 0.36, .y = 0.24, .curvature = 0.6, .flags = selected},
        {.x = 0.56, .y = -0.82, .type = NEnvelopePointType::Stairs, .curvature = 0.35, .flags = selected},
        {.x = 0.78, .y = 0.33, .curvature = -0.5, .flags = locked, .smoothX1 = 0.2},
        {.x = 1}};
    return envelope;
}

/** A curve, and the menu of its points. */
static NBitmap PaintEnvelopes() {
    NEnvelope envelope = MakeEnvelope();
    NLock lock;
    const NEnvelopeGraph::Source source{envelope, lock};
    NWindow window(nullptr, "Envelopes", "");
    NEnvelopeWindow editor(window, "Envelope", "Edit signal shape", source);
    editor.savesStateFile = false;
    std::vector<NBitmap> pictures = {Paint(editor)};
    NEnvelopeGraph graph(source);
    static_cast<NGraphEditor&>(*editor.GetClientControl()).AddGraph(graph);
    NEnvelopePointMenu menu(graph, {{envelope, envelope.GetSelected()}, {}, true});
    pictures.push_back(Paint(menu));
    return Join(pictures, NAxis::Y);
}

/** Two channels of a drum, which ends with a single hit on the right. */
static std::vector<NSoundGraph::Channel> MakeSound() {
    constexpr int size = 96000, beat = 24000;
    std::vector<float> left(size), right(size);
    for (int index = 0; index < size; ++index) {
        const float hit = std::exp(-0.0003F * static_cast<float>(index % beat));
        left[index] = index < size - beat ? 0.8F * hit * std::sin(0.1F * static_cast<float>(index)) : 0;
        right[index] = 0.5F * hit * hit * std::sin(0.2F * static_cast<float>(index));
    }
    return {std::make_shared<std::vector<float>>(left), std::make_shared<std::vector<float>>(right)};
}

/** A sound in each scale, and upwards. */
static NBitmap PaintSounds() {
    static constexpr struct {
        const char* name;
        NLevelMapping levelMapping;
        bool runsUpwards = false;
    } pictures[] = {{"Samples", NLevelMapping::Sample},     {"Magnitudes", NLevelMapping::Magnitude},
                    {"Squares", NLevelMapping::Square},     {"90 dB", NLevelMapping::Decibels90},
                    {"120 dB", NLevelMapping::Decibels120}, {"Upwards", NLevelMapping::Sample, true}};
    NWindow window(nullptr, "Sounds", "Sounds");
    window.savesStateFile = false;
    auto& grid = window.AddLayout<NLayoutGrid>(3);
    NSoundGraph graphs[std::size(pictures)];
    for (NSoundGraph* graph = graphs; const auto& [name, levelMapping, runsUpwards] : pictures) {
        auto& editor = window.Add<NGraphEditor>(NString::Borrow(name));
        editor.SetCaption(NString::Borrow(name), NCaptionType::Small);
        editor.minimalClientSize = {220, 130};
        editor.AddGraph(*graph);
        graph->levelMapping = levelMapping;
        graph->runsUpwards = runsUpwards;
        graph->isSoft = true;
        graph++->SetSound(MakeSound());
        grid.AddControl(editor);
    }
    return Paint(window);
}

/** An oscillator, the windows that its editor opens, and sounds. */
static NBitmap PaintGenerators() {
    NSignalGenerator generator;
    generator.shape = 5.2, generator.stepDepth = 0.4, generator.smoothness = 0.1;
    for (int step = 0; step < generator.steps.count; ++step)
        generator.steps.shapes[step] = static_cast<std::int8_t>(step * 5);
    generator.Generate();
    NWindow window(nullptr, "Generators", "Signal generator");
    window.savesStateFile = false;
    auto& editor = window.Add<NSignalGeneratorEditor>("Oscillator", &generator);
    editor.SetCaption("Oscillator", NCaptionType::Small);
    editor.minimalClientSize = {580, 260};
    window.SetClientControl(&editor);
    std::vector<NBitmap> pictures = {Paint(window)};
    generator.ConvertShapeToHarmonics();
    editor.Actualise();
    pictures.push_back(Paint(window));

    const auto paint = [](auto&& opened) {
        opened.savesStateFile = false;
        return Paint(opened);
    };
    const NEditSource<NSignalGenerator> source{generator, generator.Lock()};
    pictures.push_back(paint(NAdvancedShapeWindow(editor, source)));
    const std::vector<NBitmap> others = {
        paint(NStepSequencerWindow(editor, {generator.steps, generator.Lock()})),
        paint(NHarmonicsWindow(editor, source))};
    const NBitmap curves = Join({PaintEnvelopes(), PaintSounds()}, NAxis::Y);
    return Join({Join(pictures, NAxis::Y), Join(others, NAxis::Y), curves}, NAxis::X);
}

static NBitmap PaintControls() { return Join({Paint(*MakeReferencePage()), PaintMenu()}, NAxis::Y); }

static NBitmap PaintWindows() { return Join({PaintDialogs(), PaintParameters()}, NAxis::X); }

/** What all looks like when the GUI is so much larger. */
static NBitmap PaintScaled(double scale, NBitmap (*paint)()) {
    MemoryScreen::Use();
    auto style = std::make_unique<NTexturedStyle>();
    style->stylesFolder = SKIN "/NTexturedStyles";
    NXMLItem configuration;
    configuration.SetAttribute("ResizeX", scale);
    configuration.SetAttribute("ResizeY", scale);
    style->LoadConfiguration(configuration);
    style->Initialize();
    const NWindows windows(std::move(style), {});
    return paint();
}

static void WriteSheet(const char* path, NBitmap (*paint)()) {
    // The two smallest fit side by side: all below each other are more than a bitmap can be.
    const NBitmap smallest = Join({PaintScaled(0.8, paint), PaintScaled(1, paint)}, NAxis::X);
    const NBitmap sheet = Join({smallest, PaintScaled(1.5, paint), PaintScaled(2, paint)}, NAxis::Y);
    NStdFileStream file(NString::Copy(path), NStdFileStream::Mode::Create);
    NPNGCodec::Write(sheet, file);
    file.Close();
}

/**
 * Writes up to three pictures, each at 80, 100, 150 and 200 %: all controls in all their states, small
 * windows, and editors of signal generators and sounds.
 */
int main(int argumentCount, char** arguments) {
    constexpr NBitmap (*sheets[])() = {PaintControls, PaintWindows, PaintGenerators};
    const std::span paths(arguments + 1, arguments + argumentCount);
    if (paths.empty() || paths.size() > std::size(sheets)) return 1;
    try {
        const NModuleHold module = NEnsureModule();
        for (std::size_t index = 0; index < paths.size(); ++index) WriteSheet(paths[index], sheets[index]);
        return 0;
    } catch (const NException& exception) {
        std::fprintf(stderr, "gallery: %s\n", NToUTF8(exception.Message()).c_str());
        return 1;
    }
}
