#include "audiogui/NMeterGroup.h"

#include "core/NTranslate.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NStatic.h"
#include "gui/controls/NStaticAxis.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NSpacer.h"
#include "gui/graphs/NScales.h"
#include "gui/lists/NMenu.h"
#include "module/NHelpText.h"

/** A scale that begins and ends on the same rows as the bars of the meter beside it. */
class NMeterScale : public NPanel {
public:
    NMeterScale(NControl& parent, NString name, const NAxisRenderer& scale) : NPanel(parent, name, false) {
        placement.ratio.width = 0;
        AddLayout<NLayoutTop>().AddControl(Add<NStatic>("name", " "));
        AddLayout<NLayoutBottom>().AddControl(Add<NStatic>("Content", " "));
        auto& axis = Add<NStaticAxis>("dB", &scale);
        axis.showsTicks = false;
        SetClientControl(&axis);
        usesParentHelp = true;
        for (NControl* part : GetChildren()) part->usesParentHelp = true;
    }
};

NMeterGroup::NMeterGroup(NControl& parent, NString name, NLevelMeter& reduction, NLevelMeter& output,
                         NLoudnessMeter& loudness)
    : NPanel(parent, std::move(name), false),
      reductionScale_(NDecibelScale(NLevelMeterControl::minimumDb, 0, 5)),
      outputScale_(NVolumeScale(0)),
      loudnessScale_(
          NDecibelScale(NLoudnessMeterControl::minimumLU, NLoudnessMeterControl::maximumLU, 6, false)) {
    placement.ratio.width = 0;
    SetHelp(NHelpText("NMeterGroup"));

    auto& row = AddLayout<NLayoutHorizontal>();
    const auto add = [&](const NAxisRenderer& scale, NMeterControl& meter) {
        if (!meters_.empty()) row.AddControl(Add<NSpacer>({}, NSize{8, 8}));
        row.AddControl(Add<NMeterScale>({}, scale));
        row.AddControl(meter);
        meter.GetBox().OnClick.Connect<&NMeterGroup::OnBoxClicked>(this);
        meters_.push_back(&meter);
    };
    using Kind = NLevelMeterControl::Kind;
    auto& reductionMeter = Add<NLevelMeterControl>("R", reduction, Kind::ReductionDecibels);
    auto& outputMeter = Add<NLevelMeterControl>("Out", output, Kind::Peak);
    for (NLevelMeterControl* meter : {&reductionMeter, &outputMeter})
        meter->OnContextMenu.Connect<&NMeterGroup::ShowChannelMenu>(this);
    add(reductionScale_, reductionMeter);
    add(outputScale_, outputMeter);
    add(loudnessScale_, Add<NLoudnessMeterControl>("LU", loudness));
    NMeterGroup::Actualise();
}

NMeterGroup::~NMeterGroup() = default;

void NMeterGroup::SetChannelCount(int count) {
    channelCount_ = count;
    for (NMeterControl* meter : meters_) meter->SetBarCount(count);
}

void NMeterGroup::Actualise() {
    for (NMeterControl* meter : meters_) meter->Actualise();
}

/** With Ctrl, a click resets one meter, otherwise all. */
void NMeterGroup::OnBoxClicked(const NOnClickParams& click) {
    if (click.HoldsAll(NInputState::Control)) return;
    for (NMeterControl* meter : meters_) meter->ResetMaximum();
}

void NMeterGroup::ShowChannelMenu() {
    constexpr int barCount = NLevelMeter::channelCount;
    if (channelCount_ <= barCount || !firstChannel) return;
    menu_ = std::make_unique<NMenu>(this, NString("NMeterChannelMenu"));
    for (int first = 0; first <= channelCount_ - barCount; ++first) {
        NString title = NTranslate("Show channels ") + NString::FromInteger(first + 1);
        for (int bar = 1; bar < barCount; ++bar) title += " & " + NString::FromInteger(first + bar + 1);
        const NStdIcon icon = first == *firstChannel ? NStdIcon::CheckBoxOn : NStdIcon::CheckBoxOff;
        menu_->AddItem(title, {}, icon, first);
    }
    menu_->OnClose.Connect<&NMeterGroup::OnMenuClosed>(this);
    menu_->Show();
}

void NMeterGroup::OnMenuClosed() {
    if (menu_->GetChosenItem()) *firstChannel = static_cast<int>(menu_->GetResult());
}
