#include "audiogui/NEqualizerEditor.h"

#include "gui/graphs/NScales.h"
#include "module/NHelpText.h"

NEqualizerEditor::NEqualizerEditor(NControl& parent, NString name, NEqualizerSource source)
    : NGraphEditor(parent, std::move(name)),
      source_(std::move(source)),
      frequencies_(NFrequencyScale(NLog10Of20, NLog10Of20000)),
      gains_(
          NDecibelScale(NEqualizerResponseGraph::range.first.y, NEqualizerResponseGraph::range.last.y, 6)) {
    SetHelp(NHelpText("NEqualizerEditor"));
    SetRange(NEqualizerResponseGraph::range);
    horizontal.marks = &frequencies_;
    horizontal.toText = NFormatFrequencyLog;
    vertical.marks = &gains_;
    vertical.toText = NFormatGain;
    AddGraph(points_);
    AddGraph(listening_);
    AddGraph(response_);
    AddGraph(areas_);
    points_.OnSettings.Connect<&NEqualizerEditor::ShowBandWindow>(this);
    OnNotify.Connect<&NEqualizerEditor::OnBandsMoved>(this);
}

void NEqualizerEditor::ShowBandWindow(const NOnItemParams<int>& params) {
    bandWindow_ = std::make_unique<NEqualizerBandWindow>(*this, source_, params.item);
    bandWindow_->OnNotify.Connect<&NEqualizerEditor::Invalidate>(this);
    bandWindow_->Show();
}

void NEqualizerEditor::OnBandsMoved() {
    if (bandWindow_) bandWindow_->Actualise();
}
