#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <thread>
#include <vector>

#include "platform/EventQueue.h"
#include "platform/Handlers.h"
#include "platform/HeldPointer.h"
#include "platform/Screen.h"

/** The windows of this program and what they share. Only under the GuiLock. */
class Desktop {
public:
    static Desktop& Get();

    /** Opens the user's screen when there is none. */
    Screen& GetScreen();
    bool HasScreen() const { return screen_ != nullptr; }
    void SetScreen(std::unique_ptr<Screen> screen);
    /** Tells a screen from all earlier ones. */
    int GetScreenNumber() const { return screenNumber_; }
    /** Goes on with a new one when the old one is lost. Dialogs end, editors wait to be opened again. */
    void ReplaceLostScreen();
    /** Goes on with a new one when the old one is lost, or when no X server could be reached so far. */
    void LookForScreen();
    /** For the end: the next window begins anew. */
    void Close();
    /** What wakes the host's loops. */
    std::shared_ptr<WakeUp> GetWakeUp();

    // The GuiLock.
    void Lock(int times = 1);
    void Unlock(int times = 1);
    /** How often the thread has it, which must have it. */
    int GetLockCount() const { return lockCount_; }
    /** Lets the lock go while the host or time does something. */
    void RunUnlocked(const std::function<void()>& run);
    /** Waits until there is something to do. False when that cannot be any more. */
    bool Sleep();

    DesktopWindow& Add(NSystemWindow::Kind kind, const NRect& place, NWindowHandler handler);
    void Remove(NWindowId window);
    /** Null when the window is gone. */
    DesktopWindow* Find(NWindowId window);
    /** The end of the chain of owners. */
    NWindowId FindEditor(NWindowId window);

    NWindowId GetFocus() const { return focus_; }
    void SetFocus(NWindowId window);
    /** A window beside the host's has opened: the rest of a double-click is not meant for it. */
    void WindowOpened();
    NWindowId GetCapture() const { return capture_; }
    void SetCapture(NWindowId window);
    /** The window that mouse events go to. */
    NWindowId MouseTarget() const { return capture_ != NWindowId::None ? capture_ : hovered_; }
    /** Posts one NMouseLeaveEvent as soon as the mouse is not in the window. */
    void TrackMouseLeave(NWindowId window);
    void SetDoubleClickDistance(int pixels) { doubleClickDistance_ = pixels; }
    /** Lets a drag go on past the edges of the screen, until the mouse is released. */
    void HoldPointer(NPoint screenStart);
    void PutPointerBack();

    void StartTimer(NWindowId window, void* owner, int periodMs, bool goesOnUnseen);
    void StopTimer(NWindowId window, void* owner);

    /** Calls the window's handler. */
    bool Send(NWindowId window, const NWindowEvent& event);
    /** Tells a window its size, and has all of it repainted. */
    void SendSize(NWindowId window);
    /** Does what an event from the queue asks for. */
    void Deliver(const QueuedEvent& queued);

    /** Posted events and input first, then timers, then repaints. */
    std::optional<QueuedEvent> TakeNext();
    std::optional<QueuedEvent> TakePosted();
    /** The event of a timer that is due at that time. */
    std::optional<QueuedEvent> TakeTick(std::int64_t nowMs);
    /** The event for the next window that has to be repainted, in the order of their creation. */
    std::optional<QueuedEvent> FindRepaint(NWindowId after = NWindowId::None) const;

    // What the screen reports. Events come of it; no handler runs at once.
    void MouseMoved(const MouseReport& mouse);
    void MouseLeft(NWindowId window);
    void ButtonChanged(const MouseReport& mouse, int button, bool isDown);
    void WheelTurned(const MouseReport& mouse, int notches);
    void KeyChanged(NWindowId window, NKeyEvent event, std::u16string_view text);
    /** Comes along with the focus. A key may have been released while another program had it. */
    void HeldKeysFound(const std::function<bool(std::uint8_t keyCode)>& isHeld);
    void FocusChanged(NWindowId window, bool hasFocus);
    void PlaceChanged(NWindowId window, const NRect& place);
    void FilesDropped(NWindowId window, NStringList files);
    /** Nobody sees the editor any more: its dialogs and other windows close. */
    void HostHidden(NWindowId editor);

    EventQueue events;  // of all threads

private:
    struct Timer {
        NWindowId window;
        void* owner;
        int periodMs;
        std::int64_t nextMs;
        bool goesOnUnseen;
    };
    struct Press {
        NWindowId window = NWindowId::None;
        int button = 0;
        NPoint point = {};
        std::int64_t timeMs = 0;
        bool isDoubleClick = false;
        bool hasOpenedWindow = false;
    };
    struct KeyPress {
        std::uint8_t code = 0;
        std::int64_t timeMs = 0;
    };

    void LetGoOfPointer();
    /** Posts an NMouseLeaveEvent if it is due. */
    void PostLeave();
    /** Whether it comes soon after the last one and near it, in whatever window. */
    bool FollowsLastPress(const Press& press) const;
    void ObeyFocusChange(NWindowId window, bool hasFocus);
    /** Notes what the key does, and tells whether it is held and only comes again. */
    bool IsRepeated(std::uint8_t keyCode, bool isDown);
    void DeliverKey(NWindowId window, const NKeyEvent& event);
    /** Adds the place in the window. */
    void PostMouse(const MouseReport& mouse, NMouseEvent event);
    /** Has the host's loop woken when there is something to do. */
    void PrepareToSleep();
    /** The next timer that does not rest, or null. */
    Timer* FindNextTimer();
    /** Milliseconds until then. Nothing when only the screen or another thread can bring it. */
    std::optional<std::int64_t> GetIdleTime();

    void ReplaceScreen();

    std::map<NWindowId, DesktopWindow> windows_;  // in the order of their creation
    std::vector<Timer> timers_;
    NWindowId focus_ = NWindowId::None;
    NWindowId capture_ = NWindowId::None;
    NWindowId hovered_ = NWindowId::None;  // the pointer is in it
    NWindowId leaving_ = NWindowId::None;  // waits for an NMouseLeaveEvent
    Press lastPress_;
    int doubleClickDistance_ = 4;             // between the two presses at most, along each axis
    KeyPress lastKeyPress_;                   // until the key is released
    std::optional<HeldPointer> heldPointer_;  // of the drag that goes on
    std::set<std::uint8_t> keysOfHost_;       // that are held, and whose release is for the host, too

    std::unique_ptr<Screen> screen_;
    bool isMakeshift_ = false;  // for want of an X server
    int screenNumber_ = 0;
    std::weak_ptr<WakeUp> wakeUp_;
    NLock lock_;
    std::atomic<std::thread::id> lockOwner_;
    int lockCount_ = 0;
};
