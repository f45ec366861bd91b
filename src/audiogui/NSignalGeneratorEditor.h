#pragma once

#include "audiogui/NGeneratorSliders.h"
#include "gui/graphs/NBarGraph.h"
#include "gui/graphs/NGraphEditor.h"

class NAdvancedShapeWindow;
class NButton;
class NEnvelopeWindow;
class NHarmonicsWindow;
class NPresetButtons;
class NStepSequencerWindow;
class NWindows;

/**
 * Edits a signal generator: on one page a mix of a basic shape, its curve and steps, on the other one its
 * harmonics. OnNotify tells of each change, which the generator has rendered by then.
 */
class NSignalGeneratorEditor : public NControl {
public:
    /** From now on, definitions may have a "signalgeneratoreditor", and values a "signalgeneratorshape". */
    static void Install(NWindows& windows);

    struct Options {
        NContainer::ValueControl kind = NContainer::ValueControl::Tracker;
        bool isWide = false;  // two numbers stand in each row
    };
    /** Without a generator, which has to live as long, it edits one of its own. */
    NSignalGeneratorEditor(NControl& parent, NString name, NSignalGenerator* generator,
                           const Options& options);
    explicit NSignalGeneratorEditor(NControl& parent, NString name = {},
                                    NSignalGenerator* generator = nullptr)
        : NSignalGeneratorEditor(parent, std::move(name), generator, Options()) {}
    ~NSignalGeneratorEditor() override;

    NSignalGenerator& GetGenerator() const { return generator_; }

    /** Makes each of its changes. NAudioPlugin::EditSettings, for one, tells the host of them. */
    std::function<void(const std::function<void()>& change)> edit = [](const auto& change) { change(); };

    /** Shows what the generator is now, in all windows that it has opened. */
    void Actualise() override;
    void LoadFromXML(const NXMLItem& item) override;
    bool SaveState(NXMLItem& item) override;
    void LoadState(const NXMLItem& item) override;
    NStretch GetLayoutFlags() const override { return {true, true}; }
    NControlDescription GetDescription() const override;

private:
    using Source = NEditSource<NSignalGenerator>;

    void AddPresets();
    void AddPageButtons();
    void AddShapePage();
    void AddSliders(NContainer& form);
    template <auto open> void AddOpener(NContainer& form, const NString& name, const NString& caption);
    void AddHarmonicsPage();
    void AddHarmonicsTools(NContainer& form);
    NGraphEditor& AddBars(NControl& page, const NString& name, NBarGraph& bars, const NAxisRenderer& marks);
    NBarGraph::Bars MakeBars(std::array<float, NSignalGenerator::mostHarmonics>& values);

    void Edit(const std::function<void()>& change);
    void Load(NXMLItem settings);
    void ShowPage();
    void SetPage();
    void ConvertToHarmonics();
    void SetHarmonicCount();
    void RandomizeHarmonics(const NOnClickParams& click);

    void ShowShapeMenu();
    void SetShape(double shape);
    void EditCurve();
    void EditSteps();
    void ShowAdvancedSettings();
    void ShowHarmonicsGenerator();

    const std::unique_ptr<NSignalGenerator> own_;
    NSignalGenerator& generator_;
    const Options options_;
    const Source source_;

    int page_ = 0;  // an NSignalGeneratorMode
    std::array<NControl*, 2> pages_{};
    NButton* convertButton_ = nullptr;
    NPresetButtons* presets_ = nullptr;

    NGeneratorSliders sliders_;
    NValueNumber<int> harmonicCount_{32, 1, NSignalGenerator::mostHarmonics};
    NControlValue* harmonicCountSlider_ = nullptr;
    NAxisRenderer numbers_;  // the scale below the harmonics
    const NAxisRenderer levelMarks_;
    const NAxisRenderer phaseMarks_;
    NBarGraph levels_;
    NBarGraph phases_;
    std::vector<NGraphEditor*> barEditors_;

    std::unique_ptr<NAdvancedShapeWindow> advancedWindow_;
    std::unique_ptr<NEnvelopeWindow> curveWindow_;
    std::unique_ptr<NStepSequencerWindow> stepWindow_;
    std::unique_ptr<NHarmonicsWindow> harmonicsWindow_;
};
