#include "gui/core/NControl.h"
#include "xml/NXMLItem.h"

void NControl::SetHelp(NString text) {
    const NExclusiveLock guard(GetWindowLock());
    help_ = std::move(text);
}

void NControl::SaveHelpInfo(NXMLItem& item) {
    if (!help_.IsEmpty()) item.SetAttribute("info", help_);
}

int NControl::GetShowHelp() const {
    return usesParentHelp || HasHelp() ? stdCaptionButtons_ : stdCaptionButtons_ & ~NStdCaptionButton::Help;
}

bool NControl::HasHelp() const {
    const auto buttonHasHelp = [](const auto& button) {
        return button->isVisible && !button->help.IsEmpty();
    };
    const auto childHasHelp = [](const NControl* child) {
        return child->isVisible_ && (child->isHelpGroup || !child->help_.IsEmpty());
    };
    return !help_.IsEmpty() || HasBuiltInHelp() || std::ranges::any_of(children_, childHasHelp) ||
           (!isHelpGroup && std::ranges::any_of(captionButtons_, buttonHasHelp));
}

NString NControl::CollectHelpText() {
    NString text;
    if (!collectsHelp) return text;
    const auto add = [&text](const NString& help) {
        if (!help.IsEmpty()) text += "<justify><s/></justify>" + help;
    };
    for (const auto& button : captionButtons_)
        if (button->isVisible) add(button->help);
    for (NControl* child : children_) {
        if (!child->isVisible_ || !child->isListedInHelp) continue;
        if (child->isHelpGroup) {
            text += child->CollectHelpText();
        } else {
            NXMLItem info;
            child->SaveHelpInfo(info);
            add(info.GetAttribute("info"));
        }
    }
    return text;
}
