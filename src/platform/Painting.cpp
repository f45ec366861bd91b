#include "platform/Painting.h"

#include "platform/Desktop.h"

void InvalidateRect(HWND window, const NRect* area) {
    DesktopWindow* const found = Desktop::Get().Find(window);
    if (!found) return;
    const NRect all = found->ClientArea();
    found->updateArea = found->updateArea | (area ? *area & all : all);
}

void ValidateRect(HWND window) {
    if (DesktopWindow* const found = Desktop::Get().Find(window)) found->updateArea = {};
}

bool GetUpdateRect(HWND window, NRect* area) {
    const DesktopWindow* const found = Desktop::Get().Find(window);
    if (!found || found->updateArea.IsEmpty()) return false;
    *area = found->updateArea;
    return true;
}

void UpdateWindow(HWND window) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const found = desktop.Find(window);
    if (found && found->IsOnScreen() && !found->updateArea.IsEmpty()) desktop.Send(window, WM_PAINT);
}

void ShowPicture(HWND window, const NRect& area, const Picture& picture) {
    const NRect inside = area & NRect::Of(picture.size);
    if (!inside.IsEmpty()) Desktop::Get().GetScreen().ShowPicture(window, inside, picture);
}
