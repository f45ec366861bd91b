#pragma once

#include "audiogui/NGeneratorSliders.h"
#include "gui/core/NWindow.h"

class NEnvelopeEditor;

/** What a signal generator does to its shape, and a sound of the user's own in place of it. */
class NAdvancedShapeWindow : public NWindow {
public:
    using Source = NEditSource<NSignalGenerator>;

    /** What the source refers to has to live as long. */
    NAdvancedShapeWindow(NControl& owner, Source source);
    ~NAdvancedShapeWindow() override { HideWindow(); }

    void Actualise() override;

private:
    NContainer& AddPanel(NControl& parent, NLayout& layout, const NString& caption);
    void AddSample(NControl& parent, NLayout& layout);
    void AddShape(NControl& parent, NLayout& layout);
    void AddHarmonics(NControl& parent, NLayout& layout);
    void AddTransform(NLayout& layout, const NString& caption, NEnvelope& curve,
                      bool NSignalGeneratorSettings::*isUsed);
    void ChooseSample();

    const Source source_;
    NGeneratorSliders sliders_;
    NControlValue* sampleDepth_ = nullptr;

    /** A curve that changes the signal while it is switched on. */
    struct Transform {
        NCaptionButton& button;
        NEnvelopeEditor& editor;
        bool NSignalGeneratorSettings::*isUsed;
    };
    std::vector<Transform> transforms_;
};
