#include "gui/controls/NTracker.h"

#include "gui/core/NStyle.h"

NTracker::NTracker(NControl& parent, NString name, NObjectHolder<NValue> value, NObjectHolder<NValue> maximum)
    : NControlValue(parent, std::move(name),
                    {.type = NControlType::Tracker,
                     .stepsPerPixel = 1,
                     .stepsPerNotch = 4,
                     .cursor = NStdCursor::Arrow},
                    std::move(value), std::move(maximum)) {}

bool NTracker::IsOnText(NPoint position) const {
    return GetStyle().GetTrackerValueButtonRectangle(*this).Contains(position);
}

bool NTracker::ProcessEvent(const NSystemEvent& event) {
    const bool isLeft = event.type == NSystemEvent::LeftDown;
    const bool isRight = event.type == NSystemEvent::RightDown;
    if (!GetValue() || (!isLeft && !isRight)) return NControlValue::ProcessEvent(event);

    if (event.Holds(NInputState::Control)) {
        BeginDrag(event, GetTarget(event));
        return true;
    }
    if (AsksForText(event)) return true;
    if (isRight && !GetMaximum()) {
        SetDefault();
    } else {
        BeginDrag(event, isLeft ? *GetValue() : *GetMaximum(), DragKind::ToPointer);
    }
    return true;
}

static constexpr char summary[] =
    "Tracker, also known as slider, is an alternative to the common knob. It is small, easy to use and quite "
    "precise, and in most cases shows the value that you are editing as text.";

static constexpr NControlDescription::Item items[] = {
    {"<control>Click or drag with the left mouse button</control> to change the value."},
    NValueHelp::Default,
    NValueHelp::Precision,
    NValueHelp::Limits,
    NValueHelp::Restore,
    NValueHelp::Text,
};
static constexpr NControlDescription::Item intervalItems[] = {
    {"<control>Click or drag with the left mouse button</control> to change the lower limit."},
    {"<control>Shift + left mouse button</control> lets you edit the lower limit as text.",
     NValueHelp::CanEnterText},
    {"<control>Click or drag with the right mouse button</control> to change the upper limit."},
    {"<control>Shift + right mouse button</control> lets you edit the upper limit as text.",
     NValueHelp::CanEnterText},
    {"<control>Mouse wheel</control>, <control>arrow keys</control> and dragging up and down with the "
     "<control>middle mouse button</control>, or with the <control>left mouse button while holding "
     "Ctrl</control>, change the lower limit more accurately."},
    NValueHelp::Restore,
    {"<control>Home key</control> sets the lower limit to the minimum, <control>End key</control> to the "
     "maximum. Hold the <control>Alt key</control> to do any of this to the upper limit."},
};

NControlDescription NTracker::GetDescription() const {
    if (GetMaximum()) return {"Interval tracker", summary, intervalItems, GetHelpFlags()};
    return {"Tracker", summary, items, GetHelpFlags()};
}
