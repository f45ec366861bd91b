#include "audiogui/NMeterControl.h"

#include "core/NFormat.h"
#include "gui/controls/NButton.h"
#include "gui/controls/NStatic.h"
#include "gui/core/NLayoutSide.h"

NMeterControl::NMeterControl(NControl& parent, NString name, int barCount)
    : NPanel(parent, name, false), box_(Add<NButton>("Content")), barCount_(barCount) {
    placement.ratio.width = 0;
    auto& title = Add<NStatic>(
        "name", NContentDataRef(std::move(name), NTextAlignment::Center | NTextAlignment::Middle |
                                                     NTextAlignment::SingleLine));
    title.placement.ratio.width = 100;
    AddLayout<NLayoutTop>().AddControl(title);

    box_.isTabStop = false;
    box_.OnClick.Connect<&NMeterControl::ResetMaximum>(this);
    box_.OnRightClick.Connect<&NMeterControl::ShowContextMenu>(this);
    AddLayout<NLayoutBottom>().AddControl(box_);

    auto& row = AddLayout<NLayoutHorizontal>();
    for (int index = 0; index < barCount; ++index) {
        auto& bar = Add<NBarMeter>(NFormatText("Channel{0}", index));
        bar.OnRightClick.Connect<&NMeterControl::ShowContextMenu>(this);
        row.AddControl(bar);
        bars_.push_back(&bar);
    }
    usesParentHelp = true;
    for (NControl* part : GetChildren()) part->usesParentHelp = true;
}

void NMeterControl::SetBarCount(int count) {
    barCount_ = std::clamp<int>(count, 0, bars_.size());
    for (std::size_t index = 0; index < bars_.size(); ++index)
        bars_[index]->SetVisible(static_cast<int>(index) < barCount_);
}

void NMeterControl::ShowNumber(const NString& number) {
    if (number != box_.GetText()) box_.SetContent(number);
}
