#pragma once

#include "gui/draw/NBitmap.h"
#include "gui/draw/raster/NRasterOps.h"

/** Draws in one colour and raster mode. Shapes name pixels; those outside the clip rectangle are left out. */
class NRasterCanvas {
public:
    /** The clip rectangle lies inside the bitmap. */
    NRasterCanvas(NBitmap& target, const NRect& clip, NColor color, const NRasterOps& ops)
        : target_(target), clip_(clip), color_(color), ops_(ops) {}

    const NRect& GetClip() const { return clip_; }

    /** The weight is out of 255. */
    void Plot(int x, int y, int weight) const {
        if (clip_.Contains({x, y}))
            ops_.Fill(target_.GetRow(y) + x, 1, color_, static_cast<std::uint8_t>(weight));
    }

    void Fill(const NRect& rectangle) const {
        const NRect visible = rectangle & clip_;
        if (visible.IsEmpty()) return;
        for (int y = visible.top; y <= visible.bottom; ++y)
            ops_.Fill(target_.GetRow(y) + visible.left, visible.Width(), color_, 255);
    }
    void FillRow(int left, int right, int y) const { Fill({left, y, right, y}); }
    void FillColumn(int x, int top, int bottom) const { Fill({x, top, x, bottom}); }

private:
    NBitmap& target_;
    NRect clip_;
    NColor color_;
    const NRasterOps& ops_;
};
