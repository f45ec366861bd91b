#pragma once

#include "audiogui/NEditWindow.h"
#include "dsp/NStepSequence.h"
#include "gui/graphs/NBarGraph.h"
#include "gui/graphs/NGraphEditor.h"
#include "gui/graphs/NPeriodGraph.h"
#include "values/NValueNumber.h"

class NContainer;
class NControlValue;

/** Lets the user draw steps. Each change counts at once, until the user cancels them all. */
class NStepSequencerWindow : public NEditWindow<NStepSequence> {
public:
    /** What the source refers to has to live as long. */
    NStepSequencerWindow(NControl& owner, Source source);
    /** For steps without shapes, which need not be those of a signal. */
    struct Levels {
        double minimum;
        double maximum;
        double baseline;
    };
    NStepSequencerWindow(NControl& owner, Source source, const Levels& levels);
    ~NStepSequencerWindow() override { HideWindow(); }

    /** Shows what the steps are now. */
    void Actualise() override;

private:
    NStepSequencerWindow(NControl& owner, NString name, Source source, const Levels& levels, bool hasShapes);

    void AddBaseButton();
    void AddPresets();
    void AddCount();
    void AddShapes();
    void AddRandomButtons();
    void AddGraph();

    NStepSequence StorePreset(const NXMLStoreContext& context) const;
    void LoadPreset(NXMLItem preset);
    void ReplaceLevels(int first, std::span<const float> levels);
    void SetCount();
    void SetBase();
    void DrawLevels();
    void DrawShapes();

    const Levels levels_;
    const bool hasShapes_;

    NValueNumber<int> count_{8, 2, NStepSequence::mostSteps};
    int chosenShape_ = -1;  // that each drawn step gets, or none
    NControlValue* countSlider_ = nullptr;
    NCaptionButton* baseButton_ = nullptr;

    NGraphEditor& graph_;
    NAxisRenderer numbers_;
    NAxisRenderer percents_;
    NBarGraph bars_;
    NPeriodGraph signal_;
};
