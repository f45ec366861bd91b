#include "gui/core/NWindow.h"
#include "xml/NXMLItem.h"

bool NControl::SaveState(NXMLItem& item) {
    bool hasState = isCollapsable;
    if (isCollapsable) item.SetAttribute("collapsed", int{isCollapsed_});
    for (const auto& button : captionButtons_)
        if (button->isSwitchable) item.SetAttribute(button->name, int{button->state.Get()});
    if (!parent_) hasState |= window_.SavePlacement(item);
    if (!savesChildrenState) return hasState;

    for (NControl* child : children_) {
        if (!child->savesState) continue;
        NXMLItem& childItem = item.GetOrAddSubItem(child->name_);
        if (child->SaveState(childItem)) {
            hasState = true;
        } else {
            item.DeleteSubItem(childItem);
        }
    }
    return hasState;
}

void NControl::LoadState(const NXMLItem& item) {
    if (isCollapsable) SetCollapsed(item.GetAttribute("collapsed", "0").ToInteger() != 0);
    if (savesChildrenState) {
        for (const auto& button : captionButtons_) {
            const NString* state = item.FindAttribute(button->name);
            if (state && button->isSwitchable) button->state.Set(state->ToInteger() != 0);
        }
    }
    if (!parent_) window_.LoadPlacement(item);
    if (!savesChildrenState) return;

    for (NControl* child : children_) {
        const NXMLItem* childItem = child->savesState ? item.FindSubItem(child->name_) : nullptr;
        if (childItem) child->LoadState(*childItem);
    }
}

namespace {
/** Gives an option another value while it lives. */
class OptionGuard {
public:
    OptionGuard(bool& option, bool value) : option_(option), before_(std::exchange(option, value)) {}
    ~OptionGuard() { option_ = before_; }

private:
    bool& option_;
    const bool before_;
};

/** Presets hold all that is inside a control, but neither move nor resize its window. */
class PresetOptions {
public:
    explicit PresetOptions(NControl& control)
        : children_(control.savesChildrenState, true),
          position_(control.GetWindow().savesWindowPosition, false),
          size_(control.GetWindow().savesWindowSize, false) {}

private:
    const OptionGuard children_, position_, size_;
};
}  // namespace

void NControl::PrepareNewPreset(NXMLItem& preset) {
    const PresetOptions options(*this);
    SaveState(preset.GetOrAddSubItem("state"));
}

void NControl::LoadStateFromItem(const NXMLItem& preset) {
    const PresetOptions options(*this);
    if (const NXMLItem* const state = preset.FindSubItem("state")) LoadState(*state);
    Actualise();
}
