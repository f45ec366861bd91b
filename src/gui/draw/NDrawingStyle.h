#pragma once

#include "gui/draw/NColor.h"
#include "gui/draw/NControlState.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NStdMetric.h"

class NBitmap;
class NControl;
class NFont;

/** What a drawer takes from the style. All of it belongs to the style and stays at its address. */
class NDrawingStyle {
public:
    virtual const NBitmap& GetIcon(NStdIcon icon) const = 0;
    virtual const NBitmap& GetBitmap(NStdBitmap bitmap) const = 0;
    virtual const NFont& GetFont(NStdFont font) const = 0;
    virtual int GetMetric(NStdMetric metric) const = 0;
    /** Without a control as it is defined, else for one in this NControlState. */
    virtual NColor GetColor(NStdColor color, const NControl* control = nullptr,
                            int state = NControlState::Enabled) const = 0;

    // From design units to pixels.
    virtual int ScaleX(int size) const { return size; }
    virtual int ScaleY(int size) const { return size; }

protected:
    ~NDrawingStyle() = default;
};
