#include "editor/NCompressorEditor.h"

#include "core/NTranslate.h"
#include "editor/NAnalyzerWindow.h"
#include "editor/NPluginParameters.h"
#include "editor/NSideChainEqualizerWindow.h"
#include "gui/controls/NButton.h"
#include "gui/core/NLayoutOccupyBorder.h"
#include "gui/core/NLayoutSide.h"
#include "module/NHelpText.h"

template <auto onClick>
NCaptionButton& NCompressorEditor::AddButton(NString name, const NString& caption, const NString& help) {
    NPanel& group = *panel_.FindGroup(compressor_[NBrevane::Dynamics]);
    NCaptionButton& button = group.AddCaptionButton(std::move(name), caption, true);
    button.help = help;
    button.OnClick.Connect<onClick>(this);
    return button;
}

NCompressorEditor::NCompressorEditor(NBrevane& compressor, NPluginParameters& panel)
    : compressor_(compressor),
      panel_(panel),
      meters_(panel.GetContents().Add<NMeterGroup>("meters", compressor.Meters()->reduction,
                                                   compressor.Meters()->output,
                                                   compressor.Meters()->loudness)),
      graph_(panel.GetContents().Add<NLoudnessGraphEditor>("Graph", compressor)),
      link_(AddButton<&NCompressorEditor::OnOptionClicked>("Link", "Link",
                                                           NHelpText("NCompressorEditor", "Link"))),
      lookAhead_(AddButton<&NCompressorEditor::OnOptionClicked>(
          "LookAhead", "Look-ahead", NHelpText("NCompressorEditor", "Look-ahead"))) {
    AddButton<&NCompressorEditor::ShowEqualizer>("Eq", "Eq", NHelpText("NCompressorEditor", "Eq"))
        .isSwitchable = false;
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

void NCompressorEditor::OnOptionClicked(const NOnItemParams<NCaptionButton*>& click) {
    std::atomic<bool>& option = click.item == &link_ ? compressor_.linksChannels : compressor_.looksAhead;
    option = !option;
    compressor_.ApplyAndNotifyHost();
}

void NCompressorEditor::ShowAnalyzerSettings() { NAnalyzerWindow(graph_, compressor_).ShowModal(); }

void NCompressorEditor::ShowEqualizer() { NSideChainEqualizerWindow(panel_, compressor_).ShowModal(); }

void NCompressorEditor::Refresh() {
    meters_.SetChannelCount(compressor_.Meters()->ChannelCount());
    link_.state.Set(compressor_.linksChannels);
    lookAhead_.state.Set(compressor_.looksAhead);
    panel_.Invalidate();
}
