#pragma once

#include "audiogui/NGeneratorSliders.h"
#include "audiogui/NSoundGraph.h"
#include "gui/core/NWindow.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NLineGraph.h"
#include "gui/graphs/NPeriodGraph.h"

class NMultiLineEdit;

/** Makes timbres: at random, from a sound, or from both. Each change counts at once. */
class NHarmonicsWindow : public NWindow {
public:
    using Source = NEditSource<NSignalGenerator>;

    /** What the source refers to has to live as long. */
    NHarmonicsWindow(NControl& owner, const Source& source);
    ~NHarmonicsWindow() override { HideWindow(); }

    void Actualise() override;

private:
    struct Number;
    NContainer& AddPanel(NLayout& layout, const NString& caption, std::span<const Number> numbers);
    void AddGenerator();
    void AddAnalyzer();
    void AddReport();
    void AddGraphs();
    NGraphEditor& AddGraph(const NString& caption);

    void ChooseFile();
    void LoadMissingSound();
    void ChangeSeed();
    void ShowSound();

    const Source source_;
    NGeneratorSliders sliders_;
    const NAxisRenderer places_;
    const NAxisRenderer levels_;
    NLineGraph position_;
    NSoundGraph sound_;
    NPeriodGraph period_;
    NMultiLineEdit* report_ = nullptr;
};
