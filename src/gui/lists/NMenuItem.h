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
    /** One that belongs to somebody else. When it is deleted, the entry is an ordinary one again. */
    void SetSubmenu(const NMenu& menu);
    NMenu* GetSubmenu() const { return submenu_.lock().get(); }

    /** The user has chosen this entry, which is the source. */
    NEvent<NOnNotifyParams> OnChoose;

private:
    std::unique_ptr<NMenu> ownSubmenu_;
    std::weak_ptr<NMenu> submenu_;
};
