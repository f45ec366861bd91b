#pragma once

#include <cstdint>

#include "gui/draw/NBitmap.h"

class NControl;
class NCursor;
class NWindow;
enum class NModalValue;
enum class NWindowKind;

/**
 * All that controls ask of the system's windows. It works on the GUI thread. Positions are those on the
 * screen where nothing else is said.
 */
class NWindowSystemMSWindows {
public:
    /** What panels leave of the first screen, or of the one at a point. */
    NRect GetWorkArea() const;
    NRect GetWorkArea(NPoint position) const;

    void CreateSystemWindow(NWindow& window, NWindowKind kind);
    void DestroySystemWindow(NWindow& window);
    void SetOwnerWindow(NWindow& window, NWindow* owner);
    void SetHostParent(NWindow& window, std::uintptr_t hostWindow);

    void SetWindowTitle(NWindow& window);
    void SetWindowPosition(NWindow& window, NPoint position);
    void SetWindowSize(NWindow& window, NSize size);
    void SetWindowRectangle(NWindow& window, const NRect& rectangle);
    NRect GetWindowRectangle(const NWindow& window) const;
    void MaximizeWindow(NWindow& window);
    void RestoreWindow(NWindow& window);
    void MinimizeWindow(NWindow& window);
    bool IsWindowMaximized(const NWindow& window) const;

    void ShowSystemWindow(NWindow& window);
    /** Clicks soon after are dropped: they were meant for what is hidden now. */
    void HideSystemWindow(NWindow& window);
    bool IsSystemWindowVisible(const NWindow& window) const;
    void ActivateSystemWindow(NWindow& window);
    /** The window with the focus, or null. */
    NWindow* GetForegroundControl() const;
    /** Whether a window in a host's one takes all keys for now. */
    void WantKeys(NWindow& window, bool wantsKeys);
    void WantArrows(NWindow& window, bool wantsArrows);

    /** Waits until EndModal. The host goes on meanwhile. */
    void RunModalLoop(NWindow& window);
    /** Only the first result counts. */
    void EndModal(NWindow& window, NModalValue result);
    /** Keeps windows alive during long work. Returns how many messages there were. */
    int ProcessPendingMessages();

    /** Has a part of the window painted when there is time. */
    void InvalidateWindowArea(NWindow& window, const NRect& rectangle);
    void UpdateSystemWindow(NWindow& window);
    /** What the window shows, opaque. */
    NBitmap CaptureWindowImage(NWindow& window);

    void SetMouseCapture(NWindow& window, bool captures);
    void TrackMouseLeave(NWindow& window);
    void SetWindowCursor(const NCursor& cursor);
    NPoint GetScreenCursorPosition() const;
    /** Positions in the window. */
    NPoint GetCursorPosition(const NWindow& window) const;
    void HoldPointer(const NWindow& window, NPoint start);
    /** NInputState flags. */
    std::uint8_t GetInputState() const;

    /** Calls the control's Refresh again and again; 0 ends it. */
    void SetControlTimer(NControl& control, int periodMs);

private:
    friend class NWindowProc;
    bool DropsClicks();

    std::int64_t dropsClicksUntilMs_ = 0;
};
