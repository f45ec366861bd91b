#pragma once

#include "gui/draw/NBitmap.h"

class NStream;

/** Both functions throw when they fail. Larger images than asked for are refused before they take memory. */
struct NPNGCodec {
    static NBitmap Read(NStream& stream, int mostSide = 1 << 16);
    static void Write(const NBitmap& bitmap, NStream& stream);
};
