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
    /** The way of measuring that an analysis has, and the settings of each. */
    struct Analysis {
        NValueEnum<NLoudnessSourceType> type;
        std::vector<NContainer*> forms;
    };

    void AddGeneralSettings(NControl& page);
    void AddCompressionButton(NControl& panel, NLayout& row, const NString& title, bool setsDetector);
    void AddAnalysis(NControl& page, NLayout& grid, int index);
    void AddAnalysisButtons(NControl& panel, int index);
    void AddTypes(NContainer& panel, int index);
    NContainer& AddForm(NControl& panel, int index, NLoudnessSourceType type);

    void OnEnabledClicked();
    void OnLogarithmicClicked();
    void ApplyType(int index);
    void OnSettingChanged();
    void ChooseFile();
    void AnalyseFile(const NString& path);

    NBrevane& compressor_;
    NLoudnessDistributionProcessor& levels_;
    std::array<Analysis, 4> analyses_;
    const NControlPresetBar presets_;
    NButton* enabled_ = nullptr;
    NCaptionButton* logarithmic_ = nullptr;
};
