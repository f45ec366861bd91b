#pragma once

#include "gui/draw/NBitmap.h"
#include "gui/draw/NBitmapFill.h"
#include "gui/draw/NColorOp.h"

/** Fills a rectangle with a part of a bitmap, as far as that lies in the bitmap. */
void NBlitScaled(NBitmap& target, const NRect& clip, const NRect& destination, const NBitmap& bitmap,
                 const NRect& part, NBitmapFill fill, std::uint8_t alpha, NColorOp mode);
