#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <thread>
#include <vector>

#include "platform/Handlers.h"
#include "platform/HeldPointer.h"
#include "platform/MessageQueue.h"
#include "platform/Screen.h"

/** The user has given the window the focus (wParam is 1) or taken it away. Never reaches a procedure. */
inline constexpr UINT WM_ACTIVATE = 6;

/** The windows of this program and what they share. Only under the GuiLock. */
class Desktop {
public:
    static Desktop& Get();

    /** Opens the user's screen when there is none. */
    Screen& GetScreen();
    bool HasScreen() const { return screen_ != nullptr; }
    void SetScreen(std::unique_ptr<Screen> screen);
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

    /** Null when the window is gone or another program's. */
    DesktopWindow* Find(HWND window);
    /** The end of the chain of owners. */
    HWND FindEditor(HWND window);
    /** Calls the window's procedure. */
    LRESULT Send(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);
    /** Tells a window its size, and has all of it repainted. */
    LRESULT SendSize(HWND window);

    std::optional<MSG> TakePosted();
    /** The WM_TIMER of a timer that is due at a time. */
    std::optional<MSG> TakeTick(std::int64_t nowMs);
    /** The WM_PAINT of the first window behind another one that has to be repainted. */
    std::optional<MSG> FindRepaint(HWND after = nullptr) const;

    // What the screen reports. Messages come of it; no handler runs at once.
    void MouseMoved(const MouseReport& mouse);
    void MouseLeft(HWND window);
    void ButtonChanged(const MouseReport& mouse, int button, bool isDown);
    void WheelTurned(const MouseReport& mouse, int notches);
    void KeyChanged(HWND window, int key, const KeyDetails& details, bool isDown, std::u16string_view text);
    void FocusChanged(HWND window, bool hasFocus);
    void PlaceChanged(HWND window, const NRect& place);
    void FilesDropped(HWND window, NStringList files);
    /** Nobody sees the editor any more: its dialogs and other windows close. */
    void HostHidden(HWND editor);

    HWND MouseTarget() const { return capture ? capture : hovered; }
    void PutPointerBack();
    void LetGoOfPointer();
    /** Posts WM_MOUSELEAVE if it is due. */
    void PostLeave();

    struct Timer {
        HWND window;
        WPARAM id;
        int periodMs;
        std::int64_t nextMs;
    };
    struct Press {
        HWND window = nullptr;
        int button = 0;
        NPoint point = {};
        std::int64_t timeMs = 0;
    };

    std::map<HWND, DesktopWindow> windows;  // in the order of their creation
    MessageQueue messages;                  // of all threads
    std::vector<Timer> timers;
    HWND focus = nullptr;
    HWND capture = nullptr;
    HWND hovered = nullptr;  // the pointer is in it
    HWND leaving = nullptr;  // waits for WM_MOUSELEAVE
    Press lastPress;
    std::optional<HeldPointer> heldPointer;  // of the drag that goes on
    std::set<std::uint8_t> keysOfHost;       // that are held, and whose release is for the host, too
    NStringList droppedFiles;

private:
    void PostMouse(UINT message, const MouseReport& mouse, WPARAM wParam);
    /** Has the host's loop woken when there is something to do. */
    void PrepareToSleep();
    /** Milliseconds until then. Nothing when only the screen or another thread can bring it. */
    std::optional<std::int64_t> GetIdleTime() const;

    std::unique_ptr<Screen> screen_;
    std::weak_ptr<WakeUp> wakeUp_;
    NLock lock_;
    std::atomic<std::thread::id> lockOwner_;
    int lockCount_ = 0;
};
