#pragma once

#include "core/NEvent.h"
#include "gui/lists/NRowItem.h"

class NMenu;

/** An entry of a menu. Its value is what the menu answers when it was chosen. */
class NMenuItem : public NRowItem {
public:
    explicit NMenuItem(NContentDataRef caption, std::int64_t chosenValue = 0);
    ~NMenuItem() override;

    /** Opens in place of choosing the entry. */
    NMenu& AddSubmenu();
    NMenu* GetSubmenu() const { return submenu_.get(); }

    /** It was chosen. The sender is the entry. */
    NEvent<NOnNotifyParams> OnChoose;

private:
    std::unique_ptr<NMenu> submenu_;
};
