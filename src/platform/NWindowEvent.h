#pragma once

#include <cstdint>
#include <functional>
#include <variant>

#include "core/NPoint.h"
#include "core/NStringList.h"

/** A window of this program. No number is used twice, so that of a window that is gone reaches nothing. */
enum class NWindowId : std::uintptr_t { None };

/** What a screen needs for handing a key on to the host. */
struct NHostKey {
    std::uint8_t code = 0;
    bool isKeptFromHost = false;  // which has had it already, or would do harm with it
    std::uint16_t modifiers = 0;
};

struct NMouseEvent {
    /** A second press soon after the first comes as a double-click. */
    enum Type { Move, Press, Release, DoubleClick, Wheel };

    Type type;
    NPoint position = {};         // in the window
    std::uint8_t inputState = 0;  // NInputState
    int button = 0;               // NMouseButton
    int wheelDelta = 0;           // 120 for a notch
};

struct NKeyEvent {
    enum Type { Down, Up, Character };

    Type type;
    int key = 0;                  // NKey
    char16_t character = 0;       // a UTF-16 unit of typed text
    std::uint8_t inputState = 0;  // NInputState
    NHostKey hostKey = {};
    bool isRepeated = false;  // it has been held down since before
};

struct NFocusEvent {
    bool isGained;
    NWindowId other = NWindowId::None;  // of ours, that gets the focus
};

struct NTimerEvent {
    void* owner;
};

struct NResizeEvent {
    NSize size;
};

struct NDropEvent {
    NStringList files;
};

struct NPaintEvent {};
struct NCloseEvent {
    bool isByUser = true;  // or else because nobody sees the editor any more
};
struct NMouseLeaveEvent {};
struct NCaptureLostEvent {};

/** What happens to a window. */
using NWindowEvent = std::variant<NMouseEvent, NKeyEvent, NFocusEvent, NTimerEvent, NResizeEvent, NDropEvent,
                                  NPaintEvent, NCloseEvent, NMouseLeaveEvent, NCaptureLostEvent>;

/** True when the window has used the event. A key that an editor does not use goes to its host. */
using NWindowHandler = std::function<bool(const NWindowEvent&)>;
