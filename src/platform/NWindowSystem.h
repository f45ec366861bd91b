#pragma once

#include <vector>

#include "core/NObject.h"
#include "platform/NSystemWindow.h"

enum class CursorId : std::uintptr_t { None };

/** An image that follows the mouse, as the screen has it. */
class NSystemCursor : public NObject {
public:
    /** The hot spot is the pixel that points. */
    NSystemCursor(const Picture& picture, NPoint hotSpot);
    ~NSystemCursor() override;

    /** On the present screen, which may be another one than before. */
    CursorId Id() const;

private:
    bool IsOnScreen() const;

    const std::vector<std::uint32_t> pixels_;
    const NSize size_;
    const NPoint hotSpot_;
    mutable CursorId id_ = CursorId::None;
    mutable int screenNumber_ = 0;
};

/** What programs ask of the screen, the mouse and the keyboard, beside their windows. On the GUI thread. */
class NWindowSystem {
public:
    /** What shows the windows. */
    struct Description {
        NString name;
        NString text;
    };
    Description GetDescription() const;

    /** What panels leave of the first screen, or of the one that is nearest to a point. */
    NRect GetWorkArea() const;
    NRect GetWorkArea(NPoint screenPoint) const;
    /** The title of the window that lies there, of whatever program. */
    NString GetTitleAt(NPoint screenPoint) const;

    /** The mouse buttons and keys that are held now, as in NInputState. */
    std::uint8_t GetInputState() const;
    /** Where the mouse is on the screen. */
    NPoint GetScreenCursorPosition() const;
    /** Sets the cursor of the window under the mouse. */
    void SetCursor(const NSystemCursor& cursor);

    void ReleaseMouse();
    /**
     * Lets a drag go on without end: until the mouse is released, moves count on past the edges of the
     * screen. Then the pointer is back at the start.
     */
    void HoldPointer(NPoint screenStart);
    /** How many pixels the presses of a double-click may lie apart along each axis. */
    void SetDoubleClickDistance(int pixels);

    /** Milliseconds of a clock that only goes forward. */
    std::int64_t Now() const;
    /** Keeps windows alive during long work. Returns how many events there were. */
    int ProcessPendingEvents();

    /** Gives back all that the windows needed. For the end, when they are gone; a new window begins anew. */
    void Close();
};

/** Has the GUI thread run the event queue. For any thread. */
void WakeGuiThread();
