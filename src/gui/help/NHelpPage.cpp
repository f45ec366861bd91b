#include "gui/help/NHelpPage.h"

#include "core/NTranslate.h"
#include "gui/content/NSTML.h"
#include "gui/core/NControl.h"

/** What help texts mark by its meaning. */
static constexpr NString tagSets =
    "<tagset name=name><b></tagset><tagset name=control><b></tagset><tagset name=value><b></tagset>"
    "<tagset name=range><b></tagset><tagset name=symbol><b></tagset><tagset name=shortcut><p><b></tagset>"
    "<tagset name=shortcutnop><b></tagset><tagset name=reference><i></tagset><tagset "
    "name=example><i></tagset>";

static NString MakeHeading(const NString& title) {
    return "<tr><td fillalpha=10 padding=5><b>" + title + "</b></td></tr>";
}

NHelpPage::NHelpPage(NControl& control) : control_(&control) {
    NXMLItem help;
    control_->SaveHelpInfo(help);
    while (control_->usesParentHelp && control_->GetParent()) {
        control_ = control_->GetParent();
        control_->SaveHelpInfo(help);
    }
    title_ = help.GetAttribute("controlname");
    AddMeaning(help);
    AddUsage(help);
}

void NHelpPage::AddMeaning(const NXMLItem& help) {
    if (const NString* info = help.FindAttribute("info")) sections_.Add(*info);
    const NStringList inside = control_->CollectHelpTexts();
    if (inside.IsEmpty()) return;
    for (const NString& text : inside) sections_.Add(text);
    sections_.Add(
        "<i>" +
        NTranslate(
            "Point at a control and press F1 to get detailed information about it. If another application "
            "uses the F1 key, try Ctrl+F1, Shift+F1 or another combination."));
}

void NHelpPage::AddUsage(const NXMLItem& help) {
    NString usage = help.GetAttribute("control");
    for (const NXMLItem& item : help.SubItems("controlitem")) usage += "<li>" + item.text + "</li>";
    if (usage.IsEmpty()) return;
    if (!sections_.IsEmpty()) sections_.InsertAt(0, MakeHeading(NTranslate("What this control does")));
    sections_.Add(MakeHeading(NTranslate("How to use it")));
    sections_.Add(usage);
}

std::shared_ptr<NSTML> NHelpPage::MakeText() const {
    constexpr int paragraphGap = 8;
    auto text = std::make_shared<NSTML>();
    for (const NString& section : sections_)
        NGuard([&] { text->Add(tagSets + section, {.paragraphGap = paragraphGap}); });
    return text;
}
