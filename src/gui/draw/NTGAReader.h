#pragma once

#include "gui/draw/NBitmap.h"

class NStream;

struct NTGAReader {
    /** Reads a TGA image, or throws. */
    static NBitmap Read(NStream& stream);
};
