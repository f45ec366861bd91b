#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "platform/DesktopWindow.h"
#include "platform/NInputState.h"
#include "platform/NKey.h"
#include "platform/NMouseButton.h"
#include "platform/NWindowSystem.h"
#include "platform/WakeUp.h"

/** What is held on keyboard and mouse, and where the pointer is. */
struct PointerState {
    NPoint point = {};      // on the screen
    std::uint8_t held = 0;  // NInputState
};

/** What a screen tells about the mouse. */
struct MouseReport {
    NWindowId window;         // of ours that lies under the pointer, if any
    NPoint origin;            // the place of the window's corner on the screen
    PointerState pointer;     // before a button changed
    std::int64_t timeMs = 0;  // on the screen's clock
};

/**
 * Where windows are shown and input comes from. What happens there is told to the Desktop.
 */
class Screen {
public:
    virtual ~Screen() = default;
    virtual NWindowSystem::Description GetDescription() const = 0;

    virtual void Create(const DesktopWindow& window) = 0;
    virtual void Destroy(NWindowId window) = 0;
    /** Puts it into its host's window, or takes it out. */
    virtual void Embed(const DesktopWindow& window) = 0;
    virtual void Place(const DesktopWindow& window) = 0;
    /** Tells the window manager which sizes the user can give it. */
    virtual void LimitSize(const DesktopWindow& window) = 0;
    /** Gives the host's window around one of ours another size. */
    virtual void ResizeHost(const DesktopWindow& window, NSize size) = 0;
    /** Shows, hides, minimizes or restores it. */
    virtual void Show(const DesktopWindow& window) = 0;
    virtual void SetTitle(NWindowId window, const NString& title) = 0;
    virtual void SetShape(NWindowId window, std::span<const NRect> parts) = 0;
    virtual void ShowPicture(NWindowId window, const NRect& area, const Picture& picture) = 0;
    /** Where it begins on the screen. */
    virtual NPoint GetOrigin(const DesktopWindow& window) = 0;

    /** Says which window has the focus, and so whether keys and the mouse are ours. */
    virtual void SetFocus(const DesktopWindow* window) = 0;
    virtual void HandKeyToHost(const DesktopWindow& window, const NHostKey& key, bool isDown) = 0;

    virtual PointerState GetPointer() = 0;
    virtual void MovePointer(NPoint point) = 0;
    /** Whether what the user moves now goes on from there. A tablet does not. */
    virtual bool CanMovePointer() = 0;
    virtual CursorId MakeCursor(const Picture& picture, NPoint hotSpot) = 0;
    virtual void DestroyCursor(CursorId cursor) = 0;
    virtual void SetCursor(NWindowId window, CursorId cursor) = 0;
    virtual void AcceptFiles(const DesktopWindow& window) = 0;

    virtual NRect GetWorkArea(const NPoint* point) = 0;
    /** The title of the window that lies there, of whatever program. */
    virtual NString GetTitleAt(NPoint point) = 0;

    /** Kinds of data have the names that X programs give them. */
    virtual void SetClipboard(const std::string& kind, std::string data) = 0;
    virtual std::optional<std::string> GetClipboard(const std::string& kind) = 0;

    /** Reports all that has happened, without waiting. */
    virtual void ReadEvents() = 0;
    /** Whether its server has gone away. Then it shows nothing any more. */
    virtual bool IsLost() const { return false; }
    /** Is readable when there is something to report; below 0 when it never is. */
    virtual int Descriptor() const { return -1; }
    /** Milliseconds. */
    virtual std::int64_t Now() const = 0;
    /** Waits until the wake-up rings, at most so long. False when there is nothing to wait for. */
    virtual bool Sleep(const WakeUp& wakeUp, std::optional<std::int64_t> milliseconds) = 0;
};
