#pragma once

#include "gui/core/NSystemEvent.h"
#include "platform/Messages.h"

class NWindow;

/** Hears of all that happens to a window, and hands it to its controls. */
class NWindowProc {
public:
    static LRESULT Run(HWND handle, UINT message, WPARAM wParam, LPARAM lParam);

private:
    explicit NWindowProc(NWindow& window) : window_(window) {}

    LRESULT Handle(const MSG& message);
    bool HandleMouse(const MSG& message);
    bool DispatchMouse(NSystemEvent event);
    bool ActivateFor(const NSystemEvent& event);
    LRESULT HandleKey(const MSG& message, NSystemEvent::Type type);
    void GainFocus();
    void LoseFocus(NWindow* newWindow);
    void LoseCapture();
    void Paint(HWND handle);
    bool DropFiles();

    NWindow& window_;
};
