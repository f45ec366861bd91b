#pragma once

#include "gui/draw/NBitmap.h"

class NStream;

/** Both functions throw when they fail. */
struct NPNGCodec {
    static NBitmap Read(NStream& stream);
    static void Write(const NBitmap& bitmap, NStream& stream);
};
