#pragma once

#include "core/NAttachments.h"
#include "gui/draw/NBitmap.h"

/** An image that follows the mouse. */
class NCursor {
public:
    NBitmap bitmap;
    NPoint hotSpot;                     // the pixel that points
    std::uint8_t alphaThreshold = 128;  // pixels below are transparent

    /** What the window system makes of it. */
    mutable NAttachments attachments;
};
