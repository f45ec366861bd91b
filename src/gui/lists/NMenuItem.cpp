#include "gui/lists/NMenuItem.h"

#include "gui/lists/NMenu.h"

NMenuItem::NMenuItem(NString text, Picture picture, std::int64_t chosenValue)
    : NRowItem(NContentData{.text = std::move(text), .alignment = NAlignment::Left}) {
    value = chosenValue;
    content.Edit([picture](NContentData& data) {
        if (const auto* icon = std::get_if<NStdIcon>(&picture)) data.image = *icon;
        if (const auto* bitmap = std::get_if<const NBitmap*>(&picture)) data.image = *bitmap;
    });
}

NMenuItem::NMenuItem(const NString& title, const NString& explanation, Picture picture,
                     std::int64_t chosenValue)
    : NMenuItem(title + "\n" + explanation, picture, chosenValue) {}

NMenuItem::~NMenuItem() = default;

NMenu& NMenuItem::AddSubmenu() {
    submenu_ = std::make_unique<NMenu>();
    return *submenu_;
}
