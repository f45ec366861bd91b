#pragma once

#include "platform/NativeTypes.h"

// The queue of messages. Any thread may post; the GUI thread takes them out.

enum : UINT {
    WM_DESTROY = 2,
    WM_SIZE = 5,  // lParam: width and height
    WM_SETFOCUS = 7,
    WM_KILLFOCUS = 8,  // wParam: the window that gets it, if it is one of ours
    WM_PAINT = 15,
    WM_CLOSE = 16,
    WM_KEYDOWN = 256,  // wParam: the key
    WM_KEYUP = 257,
    WM_CHAR = 258,         // wParam: a UTF-16 unit of typed text
    WM_TIMER = 275,        // wParam: the timer
    WM_MOUSEMOVE = 512,    // wParam: MK_ flags, lParam: the place in the window, in all mouse messages
    WM_LBUTTONDOWN = 513,  // a second press soon after comes as a double-click in its place
    WM_LBUTTONUP = 514,
    WM_LBUTTONDBLCLK = 515,
    WM_RBUTTONDOWN = 516,
    WM_RBUTTONUP = 517,
    WM_RBUTTONDBLCLK = 518,
    WM_MBUTTONDOWN = 519,
    WM_MBUTTONUP = 520,
    WM_MBUTTONDBLCLK = 521,
    WM_MOUSEWHEEL = 522,  // high word of wParam: 120 for each notch
    WM_CAPTURECHANGED = 533,
    WM_DROPFILES = 563,  // see GetDroppedFiles
    WM_MOUSELEAVE = 675,
    WM_USER = 1024  // the first of the program's own
};

struct MSG {
    HWND hwnd;
    UINT message;
    WPARAM wParam;
    LPARAM lParam;
};

constexpr std::uint16_t LOWORD(std::uintptr_t value) { return static_cast<std::uint16_t>(value); }
constexpr std::uint16_t HIWORD(std::uintptr_t value) { return static_cast<std::uint16_t>(value >> 16); }

/** Takes the next message that waits: posted ones and input first, then timers, then repaints. */
bool PeekMessageW(MSG* message);
LRESULT DispatchMessageW(const MSG* message);

/** Without a window, the message only has the GUI thread run the event queue. */
void PostMessageW(HWND window, UINT message, WPARAM wParam = 0, LPARAM lParam = 0);

/**
 * Sends WM_TIMER again and again. Never more than one of a timer waits. While the host of the window is
 * hidden, it rests, unless it is told to go on.
 */
void SetTimer(HWND window, WPARAM id, int periodMs, bool goesOnUnseen = false);
/** A tick that waits is dropped. */
void KillTimer(HWND window, WPARAM id);

/** Milliseconds of a clock that only goes forward. */
std::int64_t GetTickCount64();
