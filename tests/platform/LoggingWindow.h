#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/HostView.h"
#include "platform/MemoryScreen.h"
#include "platform/Messages.h"
#include "platform/Painting.h"

/** A window that writes down what it hears of. */
class LoggingWindow {
public:
    using Log = std::vector<std::string>;

    LoggingWindow(std::string windowName, Log& log, NRect place = NRect::Of({100, 100}))
        : handle(CreateNativeWindow(NativeWindowKind::Normal, place, &Receive, this)),
          name(std::move(windowName)),
          log_(log) {}
    ~LoggingWindow() { DestroyWindow(handle); }

    LoggingWindow(const LoggingWindow&) = delete;
    LoggingWindow& operator=(const LoggingWindow&) = delete;

    const HWND handle;
    const std::string name;
    std::function<void(const MSG&)> onMessage = [](const MSG&) {};

private:
    static LRESULT Receive(HWND handle, UINT message, WPARAM wParam, LPARAM lParam) {
        auto& self = *static_cast<LoggingWindow*>(GetUserData(handle));
        self.log_.push_back(self.name + " " + Describe(message, wParam, lParam));
        self.onMessage({handle, message, wParam, lParam});
        if (message == WM_PAINT) ValidateRect(handle);
        return DefWindowProcW(handle, message, wParam, lParam);
    }

    static std::string Describe(UINT message, WPARAM wParam, LPARAM lParam) {
        const auto x = std::to_string(static_cast<std::int16_t>(LOWORD(static_cast<std::uintptr_t>(lParam))));
        const auto y = std::to_string(static_cast<std::int16_t>(HIWORD(static_cast<std::uintptr_t>(lParam))));
        const std::string place = " " + x + "," + y;
        switch (message) {
            case WM_DESTROY:
                return "destroyed";
            case WM_SIZE:
                return "size" + place;
            case WM_SETFOCUS:
                return "focus";
            case WM_KILLFOCUS:
                return wParam ? "focus goes to another" : "focus lost";
            case WM_PAINT:
                return "paint";
            case WM_CLOSE:
                return "close";
            case WM_KEYDOWN:
                return "key " + std::to_string(wParam);
            case WM_KEYUP:
                return "key up";
            case WM_CHAR:
                return std::string("character ") + static_cast<char>(wParam);
            case WM_TIMER:
                return "timer " + std::to_string(wParam);
            case WM_MOUSEMOVE:
                return "move" + place;
            case WM_LBUTTONDOWN:
                return "press" + place;
            case WM_LBUTTONUP:
                return "release" + place;
            case WM_LBUTTONDBLCLK:
                return "double-click" + place;
            case WM_MOUSEWHEEL:
                return "wheel " + std::to_string(static_cast<std::int16_t>(HIWORD(wParam)));
            case WM_CAPTURECHANGED:
                return "capture lost";
            case WM_DROPFILES:
                return "files";
            case WM_MOUSELEAVE:
                return "leave";
            default:
                return std::to_string(message);
        }
    }

    Log& log_;
};
