#pragma once

#include "audiogui/NGeneratorSliders.h"
#include "gui/core/NWindow.h"

/** What a signal generator does to its shape, and a sound of the user's own in place of it. */
class NAdvancedShapeWindow : public NWindow {
public:
    using Source = NEditSource<NSignalGenerator>;

    /** What the source refers to has to live as long. */
    NAdvancedShapeWindow(NControl& owner, Source source);
    ~NAdvancedShapeWindow() override { HideWindow(); }

    void Actualise() override;

private:
    NContainer& AddPanel(NControl& parent, NLayout& layout, const char* caption);
    void AddSample(NControl& parent, NLayout& layout);
    void AddShape(NControl& parent, NLayout& layout);
    void AddHarmonics(NControl& parent, NLayout& layout);
    void ChooseSample();

    const Source source_;
    NGeneratorSliders sliders_;
    NControlValue* sampleDepth_ = nullptr;
};
