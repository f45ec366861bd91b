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
    "Tracker (also known an slider) is an alternative to common knob control. However the tracker is "
    "typically quite small, easy to use and capable of quite high precision and in most cases provides "
    "immediate text or similar representation of value you are editing.";

static constexpr NControlDescription::Item intervalItems[] = {
    {"<control>Click/drag using left mouse button</control> to change the bottom limit."},
    {"<control>Shift + left mouse button</control> lets you edit the bottom value as text.",
     NValueHelp::CanEnterText},
    {"<control>Click/drag using right mouse button</control> to change the top limit."},
    {"<control>Shift + right mouse button</control> lets you edit the top value as text.",
     NValueHelp::CanEnterText},
    {"<control>Mouse wheel</control>, <control>arrow keys</control> and vertical drag using "
     "<control>middle mouse button</control> or using <control>left mouse button while holding "
     "Ctrl</control> modifies the bottom limit more accurately."},
    NValueHelp::Restore,
    {"<control>Home key</control> configures minimal possible value, conversely <control>End key</control> "
     "setups maximal one to the bottom limit. Hold <control>Alt key</control> to apply remarked tasks to "
     "the top limit."},
};

NControlDescription NTracker::GetDescription() const {
    if (GetMaximum()) return {"Interval tracker", summary, intervalItems, GetHelpFlags()};
    return {"Tracker", summary, NValueHelp::All, GetHelpFlags()};
}
