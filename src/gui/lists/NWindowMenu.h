#pragma once

#include "gui/core/NWindow.h"

/**
 * A window that opens at the mouse, looks like a menu, and closes when the user turns to another one. It
 * holds what controls and layouts one puts into it; NMenu has entries.
 */
class NWindowMenu : public NWindow {
public:
    explicit NWindowMenu(NControl* owner, NString name = {});

    void Show(std::optional<NControl*> owner = {}) override;
    NModalValue ShowModal(std::optional<NControl*> owner = {}) override;

protected:
    /** Makes it as large as its contents, and moves it there or as near as there is room. */
    void PlaceAt(NPoint position);
    /** Puts it beside a rectangle, as large as its contents: on the left where only that side has room. */
    void PlaceBeside(const NRect& rectangle);
};
