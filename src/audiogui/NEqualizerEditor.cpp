#include "audiogui/NEqualizerEditor.h"

#include "core/NTranslate.h"
#include "gui/graphs/NScales.h"

static constexpr const char* help =
    "<name>Equalizer shape graph</name> defines the frequency response. You can use it to edit each eq band "
    "or "
    "you can use the separate editors underneath. Double-click on a band point to enable or disable it. "
    "Click "
    "using the right mouse button on a band point to edit additional settings.";

NEqualizerEditor::NEqualizerEditor(NControl& parent, NString name, NEqualizerSource source)
    : NGraphEditor(parent, std::move(name)),
      source_(std::move(source)),
      frequencies_(NFrequencyScale(NLog10Of20, NLog10Of20000)),
      gains_(
          NDecibelScale(NEqualizerResponseGraph::range.first.y, NEqualizerResponseGraph::range.last.y, 6)) {
    SetHelp(NTranslate(help));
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
