#include "gui/controls/NComboEdit.h"

#include "gui/controls/NButton.h"
#include "gui/core/NLayoutSide.h"
#include "xml/NXMLItem.h"

NComboEdit::NComboEdit(NControl& parent, NString name) : NEdit(parent, std::move(name)) {
    menu_.OnClose.Connect<&NComboEdit::TakeChosenText>(this);
    auto& button = Add<NButton>("Menu", NContentData{.image = NStdIcon::Down});
    button.MakePart();
    button.OnClick.Connect<&NComboEdit::ShowMenu>(this);
    AddLayout<NLayoutRight>().AddControl(button);
}

void NComboEdit::SetItems(const NStringList& texts) {
    menu_.DeleteAllItems();
    for (const NString& text : texts) menu_.AddItem(std::make_unique<NMenuItem>(text));
}

/** Takes the user's choice, which may be longer than what can be typed. */
void NComboEdit::TakeChosenText() {
    const NMenuItem* const item = menu_.GetChosenItem();
    if (!item) return;
    SetText(item->GetText());
    PostNotify();
}

bool NComboEdit::ProcessEvent(const NSystemEvent& event) {
    if (!event.IsKeyDown(NKey::Up) && !event.IsKeyDown(NKey::Down)) return NEdit::ProcessEvent(event);
    ShowMenu();
    return true;
}

void NComboEdit::LoadFromXML(const NXMLItem& item) {
    NEdit::LoadFromXML(item);
    NStringList texts;
    if (const NXMLItem* const items = item.FindSubItem("items"))
        for (const NXMLItem& text : items->SubItems("item")) texts.Add(text.GetAttribute("text"));
    SetItems(texts);
}

NControlDescription NComboEdit::GetDescription() const {
    NControlDescription description = NEdit::GetDescription();
    description.title = "Combo-edit";
    description.summary =
        "Combo-edit is a text field whose button on the right side shows a menu with predefined values. ";
    description.flags = HasMenu;
    return description;
}
