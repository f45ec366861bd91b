#pragma once

#include "audiogui/NMeterGroup.h"
#include "compressor/NBrevane.h"
#include "editor/NLoudnessGraphEditor.h"

class NPluginParameters;

/** What the compressor shows beside its parameters: meters, a graph, and options of the level detector. */
class NCompressorEditor final : public NBrevaneEditor, public NEventTarget {
public:
    NCompressorEditor(NBrevane& compressor, NPluginParameters& panel);
    ~NCompressorEditor() override;

    /** Compressors have such an editor from now on. */
    static void Install();

    void Update() override { meters_.Actualise(); }
    void Refresh() override;

private:
    NCaptionButton& AddButton(NString name, const NString& caption);
    NCaptionButton& AddSwitch(NString name, const NString& caption, std::atomic<bool>& option);
    void ShowAnalyzerSettings();
    void ShowEqualizer();

    NBrevane& compressor_;
    NPluginParameters& panel_;
    NMeterGroup& meters_;
    NLoudnessGraphEditor& graph_;
    NCaptionButton& link_;
    NCaptionButton& lookAhead_;
};
