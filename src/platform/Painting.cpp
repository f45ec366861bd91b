#include "platform/Painting.h"

#include "platform/Desktop.h"
#include "platform/Rectangles.h"

void InvalidateRect(HWND window, const RECT* area) {
    DesktopWindow* const found = Desktop::Get().Find(window);
    if (!found) return;
    const RECT all = found->ClientArea();
    found->updateArea = Unite(found->updateArea, area ? Intersect(*area, all) : all);
}

void ValidateRect(HWND window) {
    if (DesktopWindow* const found = Desktop::Get().Find(window)) found->updateArea = {};
}

bool GetUpdateRect(HWND window, RECT* area) {
    const DesktopWindow* const found = Desktop::Get().Find(window);
    if (!found || IsEmpty(found->updateArea)) return false;
    *area = found->updateArea;
    return true;
}

void UpdateWindow(HWND window) {
    Desktop& desktop = Desktop::Get();
    const DesktopWindow* const found = desktop.Find(window);
    if (found && found->IsOnScreen() && !IsEmpty(found->updateArea)) desktop.Send(window, WM_PAINT);
}

void ShowPicture(HWND window, const RECT& area, const Picture& picture) {
    const RECT inside = Intersect(area, {0, 0, picture.size.cx, picture.size.cy});
    if (!IsEmpty(inside)) Desktop::Get().GetScreen().ShowPicture(window, inside, picture);
}
