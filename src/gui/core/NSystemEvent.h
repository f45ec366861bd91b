#pragma once

#include <cstdint>

#include "core/NPoint.h"
#include "platform/NInputState.h"
#include "platform/NKey.h"

class NControl;

/** What happens to a control. */
struct NSystemEvent {
    enum Type {
        LeftDown,
        RightDown,
        MiddleDown,
        LeftUp,
        RightUp,
        MiddleUp,
        LeftDoubleClick,  // of a control that does not use it, the second press comes as one
        RightDoubleClick,
        MiddleDoubleClick,
        MouseMove,
        MouseWheel,
        MouseEnter,
        MouseLeave,
        KeyDown,
        KeyUp,
        Character,
        FocusGained,
        FocusLost,
        Focus,  // of the whole window
        CollapseChanged,
        Hidden
    };

    bool IsMouse() const { return type < KeyDown; }
    bool IsPress() const { return type <= MiddleDown; }
    bool IsRelease() const { return type >= LeftUp && type <= MiddleUp; }
    bool IsDoubleClick() const { return type >= LeftDoubleClick && type <= MiddleDoubleClick; }
    /** The button of a press, a release or a double-click: 0 is the left, 1 the right, 2 the middle one. */
    int Button() const { return type % 3; }
    bool IsKey() const { return type >= KeyDown && type <= Character; }
    bool IsKeyDown(int wanted) const { return type == KeyDown && key == wanted; }
    bool IsKeyUp(int wanted) const { return type == KeyUp && key == wanted; }

    /** Whether one of these NInputState buttons and keys is held. */
    bool Holds(int buttonsAndKeys) const { return (inputState & buttonsAndKeys) != 0; }

    Type type;
    NPoint position = {};  // of the mouse in the window
    std::uint8_t inputState = 0;
    int key = 0;
    bool isRepeated = false;  // the key has been held down since before
    char16_t character = 0;
    int wheelDelta = 0;             // 120 for a notch
    bool isGained = false;          // the focus of the window
    NControl* newWindow = nullptr;  // the window of ours that takes the focus
};

/** How many notches the wheel was turned: at least one, however small the turn. */
constexpr int NWheelSteps(const NSystemEvent& event) {
    const int notches = event.wheelDelta / 120;
    if (notches != 0) return notches;
    return (event.wheelDelta > 0) - (event.wheelDelta < 0);
}
