#pragma once

#include "compressor/NBrevane.h"
#include "gui/controls/NContainer.h"
#include "gui/core/NWindow.h"
#include "presets/NControlPresetBar.h"
#include "values/NValueChoice.h"

class NButton;

/** Sets up how levels are measured, and lets the compressor follow from that. Each change counts at once. */
class NAnalyzerWindow final : public NWindow {
public:
    NAnalyzerWindow(NControl& owner, NBrevane& compressor);
    ~NAnalyzerWindow() override { HideWindow(); }

    /** Shows what the settings are now. */
    void Actualise() override;
    void LoadState(const NXMLItem& state) override;

private:
    /** What the controls of an analysis show and change. Hosts load states at any time, on other threads. */
    struct Analysis {
        NLoudnessSettings settings;
        NValueEnum<NLoudnessSourceType> type{&settings.type};
        std::vector<NContainer*> forms;  // for each type

        void ShowForm() const;
    };

    void AddGeneralSettings(NControl& page);
    void AddCompressionButton(NControl& panel, NLayout& row, const NString& title, bool setsDetector);
    void AddAnalysis(NControl& page, NLayout& grid, int index);
    void AddAnalysisButtons(NControl& panel, int index);
    void AddTypes(NContainer& panel, int index);
    NContainer& AddForm(NControl& panel, int index, NLoudnessSourceType type);

    void OnEnabledClicked();
    void OnLogarithmicClicked();
    void OnPrimaryClicked();
    void ApplySettings(int index);
    void ChooseFile();
    void AnalyseFile(const NString& path);

    NBrevane& compressor_;
    NLoudnessDistributionProcessor& levels_;
    std::array<Analysis, 4> analyses_;
    int primary_ = 0;
    const NControlPresetBar presets_;
    NButton* enabled_ = nullptr;
    NCaptionButton* logarithmic_ = nullptr;
};
