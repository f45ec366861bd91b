#include "gui/lists/NWindowMenu.h"

#include "gui/core/NWindows.h"

NWindowMenu::NWindowMenu(NControl* owner, NString name)
    : NWindow(owner, std::move(name), {}, NWindowKind::Tool) {
    isMenu = true;
    movesToScreenCenter = savesStateFile = false;
    SetControlType(NControlType::Menu);
    SetCaptionType(NCaptionType::None);
}

void NWindowMenu::Show(std::optional<NControl*> owner) {
    if (owner) SetOwnerWindow(*owner);  // which has the style
    PlaceAt(NWindows::Get().GetWindowSystem().GetScreenCursorPosition());
    NWindow::Show();
}

NModalValue NWindowMenu::ShowModal(std::optional<NControl*> owner) {
    if (owner) SetOwnerWindow(*owner);
    PlaceAt(NWindows::Get().GetWindowSystem().GetScreenCursorPosition());
    return NWindow::ShowModal();
}

void NWindowMenu::PlaceAt(NPoint position) {
    SetMinimalSize({});
    SetWindowRectangle(NRect::Of(position, {1, 1}));  // for the work area
    InvalidateStyleLayout();
    PrepareWindowForShow();
    MoveIntoWorkArea(position);
}

void NWindowMenu::PlaceBeside(const NRect& rectangle) {
    const NPoint right = {rectangle.right + 1, rectangle.top};
    PlaceAt(right);
    const NRect area = GetWorkArea();
    const int width = GetSize().width;
    const bool fitsOnlyOnLeft = right.x + width - 1 > area.right && rectangle.left - width >= area.left;
    if (fitsOnlyOnLeft) MoveIntoWorkArea({rectangle.left - width, rectangle.top});
}
