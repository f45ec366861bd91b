#pragma once

#include "core/NRect.h"
#include "gui/draw/NColor.h"
#include "gui/draw/NStdFont.h"

class NDrawer;
class NSTML;

/** What a rich text is shown with. */
struct NSTMLContext {
    const NSTML& document;
    NDrawer& drawer;
    NStdFont font;  // for all that chooses no font of its own
    NColor color;
};

/**
 * A part of a rich text: a paragraph, an object, a row of a table, or a container of others. Once read it
 * never changes, so that controls can share it. It computes its layout each time anew.
 */
class NSTMLItem {
public:
    /** For a room without limits. Far larger than a screen, and small enough to add. */
    static constexpr int unlimited = 1 << 28;

    virtual ~NSTMLItem() = default;

    /** What it uses of the width that there is, and the height that it needs. */
    virtual NSize Measure(const NSTMLContext& context, NSize room) const = 0;
    virtual int GetMinimalWidth(const NSTMLContext& context) const = 0;
    /** Draws light on dark, or dark on light when it is inverted. */
    virtual void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const = 0;
    /** Whether its height depends on its width. */
    virtual bool CanWrap() const { return false; }

protected:
    /** What remains of a room, which may be unlimited. */
    static int Less(int room, int taken) { return room == unlimited ? unlimited : std::max(room - taken, 0); }
    static int Sum(int a, int b) { return std::min(a + b, unlimited); }
};
