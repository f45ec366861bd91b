#include "audiogui/NLoudnessMeterControl.h"

#include "core/NTranslate.h"
#include "gui/lists/NMenu.h"

static double GetPlace(double lu) {
    constexpr double minimum = NLoudnessMeterControl::minimumLU, maximum = NLoudnessMeterControl::maximumLU;
    return std::clamp((lu - minimum) / (maximum - minimum), 0.0, 1.0);
}

NLoudnessMeterControl::NLoudnessMeterControl(NControl& parent, NString name, NLoudnessMeter& meter)
    : NMeterControl(parent, std::move(name), 1), meter_(meter) {
    GetBar(0).zones = {
        {GetPlace(-1), NStdColor::Shape}, {GetPlace(1), NStdColor::Green}, {1, NStdColor::Red}};
}

NLoudnessMeterControl::~NLoudnessMeterControl() = default;

void NLoudnessMeterControl::Actualise() {
    constexpr double silenceLU = -100;
    const double loudness = NLoudnessMeter::ToLU(meter_.Loudness());
    double peak = 0;
    if (meter_.GetMeasure() != NLoudnessMeter::Integrated)
        peak = GetPlace(NLoudnessMeter::ToLU(meter_.Maximum()));
    GetBar(0).Show({0, GetPlace(loudness)}, {peak, peak});
    ShowNumber(loudness < silenceLU ? NTranslate("silence") : NString::FromDouble(loudness, 1));
}

static constexpr int weightingChoice = 1000;

void NLoudnessMeterControl::ShowContextMenu() {
    menu_ = std::make_unique<NMenu>(this, NString("NLoudnessMeterMenu"));
    const auto addChoice = [this](const NString& title, const NString& explanation, int choice, bool isOn) {
        menu_->AddItem(NTranslate(title), NTranslate(explanation),
                       isOn ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff, choice);
    };
    const auto addMeasure = [&](const NString& title, const NString& explanation,
                                NLoudnessMeter::Measure measure) {
        addChoice(title, explanation, measure, meter_.GetMeasure() == measure);
    };
    addMeasure("Momentary loudness", "Uses an integration window of 0.4 seconds", NLoudnessMeter::Momentary);
    addMeasure("Short-term loudness", "Uses an integration window of 3 seconds", NLoudnessMeter::ShortTerm);
    addMeasure("Integrated loudness", "Infinite integration with gating", NLoudnessMeter::Integrated);
    menu_->AddSeparator();
    addChoice("Prefiltering", "Enables the filter of the EBU standard", weightingChoice, meter_.isWeighted);
    menu_->OnClose.Connect<&NLoudnessMeterControl::OnMenuClosed>(this);
    menu_->Show();
}

void NLoudnessMeterControl::OnMenuClosed() {
    if (!menu_->GetChosenItem()) return;
    const auto choice = menu_->GetResult();
    if (choice == weightingChoice) {
        meter_.isWeighted = !meter_.isWeighted;
    } else {
        meter_.SetMeasure(static_cast<NLoudnessMeter::Measure>(choice));
    }
}
