#include "gui/controls/NSwitcher.h"

#include "gui/controls/NRepeaterButton.h"
#include "gui/core/NLayoutSide.h"
#include "gui/core/NStyle.h"

NSwitcher::NSwitcher(NControl& parent, NString name, NObjectHolder<NValue> value)
    : NControlValue(parent, std::move(name), {.type = NControlType::Switcher}, std::move(value)) {
    AddArrow("Up", NStdIcon::Right).OnClick.Connect<&NSwitcher::StepUp>(this);
    AddArrow("Down", NStdIcon::Left).OnClick.Connect<&NSwitcher::StepDown>(this);
}

NRepeaterButton& NSwitcher::AddArrow(NString name, NStdIcon icon) {
    auto& arrow = Add<NRepeaterButton>(std::move(name), NContentData{.image = icon});
    arrow.MakePart();
    auto& layout = AddLayout<NLayoutRight>();
    layout.AddControl(arrow);
    if (icon == NStdIcon::Left) layout.styleSpace = NStdMetric::ScrollerLayoutSpace;  // less before the text
    return arrow;
}

/** Frame and arrows leave enough room around the text. */
NSize NSwitcher::GetContentSize() {
    const NSize size = NControlValue::GetContentSize();
    return {std::max(size.width - 2 * GetStyle().GetMetric(NStdMetric::ContentBorderX), 0), size.height};
}

void NSwitcher::Step(int steps) {
    TakeFocus();
    if (GetValue()) Increment(*GetValue(), steps);
}

bool NSwitcher::ProcessEvent(const NSystemEvent& event) {
    if (!GetValue()) return NControlContent::ProcessEvent(event);
    if (event.IsKeyDown(NKey::Up) || event.IsKeyDown(NKey::Down)) {
        Step(event.key == NKey::Up ? 1 : -1);
        return true;
    }
    if (event.IsKeyDown(NKey::Enter) && HasSteps()) {
        if (!event.isRepeated) ShowValueMenu();
        return true;
    }
    if (event.type == NSystemEvent::LeftUp && HasSteps() &&
        GetClientRectangle().Contains(event.position - GetWindowOrigin())) {
        ShowValueMenu();
        return true;
    }
    if (event.type == NSystemEvent::MouseWheel) {
        Increment(*GetValue(), NWheelSteps(event));
        return true;
    }
    return NControlContent::ProcessEvent(event);
}

NStdCursor NSwitcher::GetCursor(NPoint position) const {
    return HasSteps() ? NStdCursor::Link : NControlContent::GetCursor(position);
}

static constexpr NControlDescription::Item items[] = {
    {"<control>Left mouse button</control> shows a menu with all possible values, unless there are too many "
     "of them."},
    {"<control>Up</control> and <control>down</control> arrow keys, the <control>buttons</control> in the "
     "control and the <control>mouse wheel</control> increase or decrease the value."},
};

NControlDescription NSwitcher::GetDescription() const {
    return {"Switcher", "Switcher is an alternative to sliders and knobs for a limited set of values.",
            items};
}
