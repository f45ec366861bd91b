#include "gui/lists/NMenuItem.h"

#include "gui/lists/NMenu.h"

NMenuItem::NMenuItem(NContentDataRef caption, std::int64_t chosenValue) : NRowItem(std::move(caption)) {
    value = chosenValue;
}

NMenuItem::~NMenuItem() = default;

NMenu& NMenuItem::AddSubmenu() {
    ownSubmenu_ = std::make_unique<NMenu>();
    SetSubmenu(*ownSubmenu_);
    return *ownSubmenu_;
}

void NMenuItem::SetSubmenu(const NMenu& menu) { submenu_ = menu.GetWatcher(); }
