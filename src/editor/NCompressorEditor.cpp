#include "editor/NCompressorEditor.h"

#include "editor/NAnalyzerWindow.h"
#include "editor/NPluginParameters.h"
#include "editor/NSideChainEqualizerWindow.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSide.h"
#include "module/NHelpText.h"

NCaptionButton& NCompressorEditor::AddButton(NString name, const NString& caption) {
    NPanel& group = *panel_.FindGroup(compressor_[NBrevane::Dynamics]);
    NCaptionButton& button = group.AddCaptionButton(std::move(name), caption);
    button.help = NHelpText("NCompressorEditor", caption);
    return button;
}

NCaptionButton& NCompressorEditor::AddSwitch(NString name, const NString& caption,
                                             std::atomic<bool>& option) {
    NCaptionButton& button = AddButton(std::move(name), caption);
    button.isSwitchable = true;
    button.OnClick.Connect(*this, [this, &option] {
        option = !option;
        compressor_.ApplyAndNotifyHost();
    });
    return button;
}

NCompressorEditor::NCompressorEditor(NBrevane& compressor, NPluginParameters& panel)
    : compressor_(compressor),
      panel_(panel),
      meters_(panel.GetContents().Add<NMeterGroup>("meters", compressor.Meters()->reduction,
                                                   compressor.Meters()->output,
                                                   compressor.Meters()->loudness)),
      graph_(panel.GetContents().Add<NLoudnessGraphEditor>("Graph", compressor)),
      link_(AddSwitch("Link", "Link", compressor.linksChannels)),
      lookAhead_(AddSwitch("LookAhead", "Look-ahead", compressor.looksAhead)) {
    AddButton("Eq", "Eq").OnClick.Connect<&NCompressorEditor::ShowEqualizer>(this);
    meters_.firstChannel = &compressor.Meters()->firstChannel;
    meters_.AddLayout<NLayoutOccupyBorder>(4, 4, 4, 4);
    meters_.MoveLastLayout(0);
    graph_.GetSettingsButton().OnClick.Connect<&NCompressorEditor::ShowAnalyzerSettings>(this);
    graph_.minimalClientSize.height = 323;  // higher than the parameters in any mode
    auto& row = panel.GetContents().AddLayout<NLayoutHorizontal>();
    row.AddControl(meters_);
    row.AddControl(graph_);
    Refresh();
}

NCompressorEditor::~NCompressorEditor() { panel_.GetContents().DeleteChildren(); }

void NCompressorEditor::Install() {
    NBrevane::makeEditor = [](NBrevane& compressor, void* panel) -> std::unique_ptr<NBrevaneEditor> {
        return std::make_unique<NCompressorEditor>(compressor, *static_cast<NPluginParameters*>(panel));
    };
}

void NCompressorEditor::ShowAnalyzerSettings() { NAnalyzerWindow(graph_, compressor_).ShowModal(); }

void NCompressorEditor::ShowEqualizer() { NSideChainEqualizerWindow(panel_, compressor_).ShowModal(); }

void NCompressorEditor::Refresh() {
    meters_.SetChannelCount(compressor_.Meters()->ChannelCount());
    link_.state.Set(compressor_.linksChannels);
    lookAhead_.state.Set(compressor_.looksAhead);
    panel_.Invalidate();
}
