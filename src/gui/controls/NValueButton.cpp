#include "gui/controls/NValueButton.h"

#include "gui/draw/NDrawer.h"

static constexpr int barOpacity = 50;

NValueButton::NValueButton(NControl& parent, NString name, NObjectHolder<NValue> value)
    : NControlValue(parent, std::move(name), {.type = NControlType::Edit, .restoresOnEscape = false},
                    std::move(value)) {}

bool NValueButton::OpensMenu() const { return HasSteps() && GetValue()->GetStepCount() < 20; }

void NValueButton::PaintContent(NDrawer& drawer) {
    if (GetValue()) {
        NRect bar = GetClientRectangle();
        const int right =
            bar.left + static_cast<int>((bar.right - bar.left) * GetValue()->GetNormalized() + 0.5);
        if (right > bar.left) {
            bar.right = right;
            drawer.FillRectangle(bar, drawer.GetStdColor(NStdColor::Shape).Faded(barOpacity));
        }
    }
    NControlValue::PaintContent(drawer);
}

bool NValueButton::ProcessEvent(const NSystemEvent& event) {
    if (event.type == NSystemEvent::LeftDoubleClick && allowsTextEntry && GetValue()) {
        EditAsText(*GetValue());
        return true;
    }
    if (cyclesOnClick && GetValue()) return ProcessCycling(event);
    const bool isPress = event.type == NSystemEvent::LeftDown;
    const bool isRelease = event.type == NSystemEvent::LeftUp;
    if ((!isPress && !isRelease) || !OpensMenu()) return NControlValue::ProcessEvent(event);
    if (isRelease && !IsDragging()) ShowValueMenu();
    return true;
}

bool NValueButton::ProcessCycling(const NSystemEvent& event) {
    const bool isPlain = !event.Holds(NInputState::Control);
    if (event.type == NSystemEvent::LeftDown) return true;
    if (event.type == NSystemEvent::LeftUp && isPlain && !IsDragging()) {
        StepValue(1);
        return true;
    }
    if (event.type == NSystemEvent::RightDown && isPlain) {
        StepValue(-1);
        return true;
    }
    return NControlValue::ProcessEvent(event);
}

NStdCursor NValueButton::GetCursor(NPoint position) const {
    return OpensMenu() || cyclesOnClick ? NStdCursor::Link : NControlValue::GetCursor(position);
}

static constexpr NControlDescription::Item items[] = {
    NValueHelp::Drag,
    NValueHelp::Default,
    NValueHelp::Precision,
    NValueHelp::Limits,
    {"<control>Shift + left mouse button</control> or a <control>double-click with the left mouse "
     "button</control> lets you edit the value as text.",
     NValueHelp::CanEnterText},
};

NControlDescription NValueButton::GetDescription() const {
    return {
        "Value button",
        "Value button is an alternative to the slider, whose main advantage is that it is very small. Some "
        "of these buttons show a menu when you click them. The mouse wheel and the other controls still work "
        "there.",
        items, GetHelpFlags()};
}
