#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/HostView.h"
#include "platform/MemoryScreen.h"

/** A window that writes down what it hears of. */
class LoggingWindow : public NSystemWindow {
public:
    using Log = std::vector<std::string>;

    LoggingWindow(std::string windowName, Log& log, const NRect& place = NRect::Of({100, 100}))
        : NSystemWindow(Kind::Normal, place, [this](const NWindowEvent& event) { return Receive(event); }),
          name(std::move(windowName)),
          log_(log) {}
    ~LoggingWindow() { Hide(); }  // while there is somebody to hear of it

    const std::string name;
    std::function<void(const NWindowEvent&)> onEvent = [](const NWindowEvent&) {};

private:
    bool Receive(const NWindowEvent& event) {
        const auto describe = [](const auto& happened) { return Describe(happened); };
        log_.push_back(name + " " + std::visit(describe, event));
        onEvent(event);
        if (std::holds_alternative<NPaintEvent>(event)) TakeUpdateArea();
        return false;
    }

    static std::string Describe(const NMouseEvent& event) {
        static constexpr const char* names[] = {"move", "press", "release", "double-click"};
        if (event.type == NMouseEvent::Wheel) return "wheel " + std::to_string(event.wheelDelta);
        return std::string(names[event.type]) + " " + std::to_string(event.position.x) + "," +
               std::to_string(event.position.y);
    }
    static std::string Describe(const NKeyEvent& event) {
        if (event.type == NKeyEvent::Up) return "key up";
        if (event.type == NKeyEvent::Down) return "key " + std::to_string(event.key);
        return std::string("character ") + static_cast<char>(event.character);
    }
    static std::string Describe(const NFocusEvent& event) {
        if (event.isGained) return "focus";
        return event.other == NWindowId::None ? "focus lost" : "focus goes to another";
    }
    static std::string Describe(const NTimerEvent& event) {
        return "timer " + std::to_string(*static_cast<int*>(event.owner));
    }
    static std::string Describe(const NResizeEvent& event) {
        return "size " + std::to_string(event.size.width) + "," + std::to_string(event.size.height);
    }
    static std::string Describe(const NDropEvent&) { return "files"; }
    static std::string Describe(const NPaintEvent&) { return "paint"; }
    static std::string Describe(const NCloseEvent&) { return "close"; }
    static std::string Describe(const NMouseLeaveEvent&) { return "leave"; }
    static std::string Describe(const NCaptureLostEvent&) { return "capture lost"; }

    Log& log_;
};
