#include "core/NTranslate.h"
#include "gui/core/NControl.h"
#include "xml/NXMLItem.h"

void NControl::SetHelp(NString text) { help_ = std::move(text); }

void NControl::SaveHelpInfo(NXMLItem& item) {
    if (!help_.IsEmpty()) item.SetAttribute("info", help_);

    const NControlDescription description = GetDescription();
    if (description.title.IsEmpty()) return;
    item.SetAttribute("controlname", NTranslate(description.title));
    item.SetAttribute("control", NTranslate(description.summary));
    for (const auto& [text, condition] : description.items) {
        const bool holds = (description.flags & condition) == condition;
        if (holds) item.AddSubItem("controlitem").text = NTranslate(text);
    }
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
    return !help_.IsEmpty() || !GetDescription().title.IsEmpty() ||
           std::ranges::any_of(children_, childHasHelp) ||
           (!isHelpGroup && std::ranges::any_of(captionButtons_, buttonHasHelp));
}

NStringList NControl::CollectHelpTexts() {
    NStringList texts;
    if (!collectsHelp) return texts;
    const auto add = [&texts](const NString& help) {
        const bool isNew = std::ranges::find(texts, help) == texts.end();  // several controls may share it
        if (isNew && !help.IsEmpty()) texts.Add(help);
    };
    for (const auto& button : captionButtons_)
        if (button->isVisible) add(button->help);
    for (NControl* child : children_) {
        if (!child->isVisible_ || !child->isListedInHelp) continue;
        if (child->isHelpGroup) {
            for (const NString& text : child->CollectHelpTexts()) add(text);
        } else {
            NXMLItem info;
            child->SaveHelpInfo(info);
            add(info.GetAttribute("info"));
        }
    }
    return texts;
}
