#include "audiogui/NEqualizerEditor.h"

#include "gui/graphs/NScales.h"
#include "module/NHelpText.h"

NEqualizerEditor::NEqualizerEditor(NControl& parent, NString name, Source source)
    : NGraphEditor(parent, std::move(name)),
      source_(std::move(source)),
      frequencies_(NFrequencyScale(NLog10Of20, NLog10Of20000)),
      gains_(NDecibelScale(NEqualizerResponseGraph::range.first.y, NEqualizerResponseGraph::range.last.y, 6)),
      lowCut_(NAxis::X, NStdColor::Shape, MakeCut<&NEqualizer::lowCut>()),
      highCut_(NAxis::X, NStdColor::Shape, MakeCut<&NEqualizer::highCut>()) {
    SetHelp(NHelpText("NEqualizerEditor"));
    SetRange(NEqualizerResponseGraph::range);
    horizontal.marks = &frequencies_;
    horizontal.toText = NFormatFrequencyLog;
    vertical.marks = &gains_;
    vertical.toText = NFormatGain;
    AddGraph(points_);
    AddGraph(lowCut_);
    AddGraph(highCut_);
    AddGraph(listening_);
    AddGraph(response_);
    AddGraph(areas_);
    points_.OnSettings.Connect<&NEqualizerEditor::ShowBandWindow>(this);
    OnNotify.Connect<&NEqualizerEditor::OnBandsMoved>(this);
}

/** The frequency of a cut, while the equalizer has it. */
template <auto cut> NLineGraph::Value NEqualizerEditor::MakeCut() {
    const auto getPlace = [this]() -> std::optional<double> {
        const auto own = source_.Read(cut);
        if (!own) return {};
        return std::clamp((own->x - NLog10Of20) / (NLog10Of20000 - NLog10Of20), 0.0, 1.0);
    };
    const auto setPlace = [this](double place) {
        source_.Edit([place](NEqualizer& equalizer) {
            if (auto& own = equalizer.*cut) own->x = std::lerp(NLog10Of20, NLog10Of20000, place);
        });
        PostNotify();
    };
    const auto getText = [this] {
        const auto own = source_.Read(cut);
        return own ? NFormatFrequencyLog(own->x) : NString();
    };
    return {getPlace, setPlace, getText};
}

void NEqualizerEditor::ShowSecondResponse(const Source& source) {
    secondResponse_ = std::make_unique<NEqualizerResponseGraph>(source);
    response_.ownColor = NColor::FromRGB(0, 60, 120);
    secondResponse_->ownColor = NColor::FromRGB(0, 160, 0);
    AddGraph(*secondResponse_);
    AddGraph(areas_);  // again, to lie behind all curves
}

void NEqualizerEditor::ShowBandWindow(const NOnItemParams<int>& params) {
    bandWindow_ = std::make_unique<NEqualizerBandWindow>(*this, source_, params.item, bandWindowOptions);
    bandWindow_->OnNotify.Connect<&NEqualizerEditor::OnBandEdited>(this);
    bandWindow_->Show();
}

void NEqualizerEditor::OnBandEdited() {
    Invalidate();
    PostNotify();
}

void NEqualizerEditor::OnBandsMoved() {
    if (bandWindow_) bandWindow_->Actualise();
}
