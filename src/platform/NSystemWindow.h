#pragma once

#include <span>

#include "core/NRect.h"
#include "core/NString.h"
#include "platform/NWindowEvent.h"

struct DesktopWindow;

/** Pixels of 4 bytes (blue, green, red, alpha), row by row from the top. */
struct Picture {
    const void* pixels;
    NSize size;
};

/**
 * A window on the user's screen: one flat picture without a frame, which belongs to the GUI thread. What a
 * call causes, the window hears of within the call.
 */
class NSystemWindow {
public:
    enum class Kind { Normal, Tool };  // tools do not stand in the task bar

    /** It is hidden at first. */
    NSystemWindow(Kind kind, const NRect& place, NWindowHandler handler);
    /** Its timers and waiting events go with it. */
    ~NSystemWindow();

    NSystemWindow(const NSystemWindow&) = delete;
    NSystemWindow& operator=(const NSystemWindow&) = delete;

    NWindowId Id() const;

    void SetTitle(const NString& title);
    /** The window stays above its owner. Its dialogs end before those of the owner. */
    void SetOwner(NWindowId owner);
    /** Puts the window into the corner of a host's one, or with 0 takes it out again. */
    void SetHost(std::uintptr_t hostWindow);
    /** Makes it a menu, before it is shown: it takes all input while it has the focus. */
    void MakeMenu();
    /** Leaves only these parts of the window. None means all of it. */
    void SetShape(std::span<const NRect> parts);

    /** Also brings a minimized window back. It gets the focus, unless it lies in a host's window. */
    void Show();
    void Hide();
    void Minimize();
    bool IsVisible() const;
    bool IsMinimized() const;

    /** In a host's window it stays in the corner. */
    void Move(const NRect& place);
    /** On the screen. */
    NRect GetPlace() const;
    /** How small and how large the user can make it. Comes before a Move to a size that was none so far. */
    void LimitSize(NSize least, NSize most);

    /**
     * Gives it the focus among the windows of this program: an embedded editor has it while the host keeps
     * the keys (see WantKeys).
     */
    void TakeFocus();
    bool HasFocus() const;
    /**
     * Whether it loses the focus only when the user presses elsewhere: on some desktops, each window that the
     * mouse passes gets it.
     */
    void KeepFocus(bool keeps);
    /**
     * Whether a window inside a host's takes the keys while it has the focus. At first it does not, so the
     * space bar goes on starting the transport; a text that is edited wants them. Other windows always have
     * their keys.
     */
    void WantKeys(bool wanted);
    /** Whether it takes the arrows, Home and End all the same while the pointer is over it. */
    void WantArrows(bool wanted);

    /** All mouse events go to the window, until another one captures the mouse or it is released. */
    void CaptureMouse();
    /** Asks for one NMouseLeaveEvent. */
    void TrackMouseLeave();
    /** Whether files can be dropped on it. */
    void AcceptFiles(bool accept);

    /**
     * Sends an NTimerEvent again and again. Never more than one of an owner waits. While the host's window is
     * hidden, the timer rests, unless it is told to go on.
     */
    void StartTimer(void* owner, int periodMs, bool goesOnUnseen = false);
    /** A tick that waits is dropped. */
    void StopTimer(void* owner);

    // Repainting. What has changed is one rectangle. An NPaintEvent comes when no other event waits:
    //
    //     const NRect area = window.TakeUpdateArea();
    //     ... draw into the picture ...
    //     window.ShowPicture(area, picture);

    void Invalidate(const NRect& area);
    /** Sends the NPaintEvent at once if there is something to repaint. */
    void Update();
    /** What has to be repainted, if anything. */
    NRect TakeUpdateArea();
    /** Copies an area of the picture, which is that of the whole window, to the same place on the screen. */
    void ShowPicture(const NRect& area, const Picture& picture);

private:
    void ChangeState(bool isVisible, bool isMinimized);

    DesktopWindow& window_;
};
