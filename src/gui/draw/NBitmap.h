#pragma once

#include <cstddef>
#include <span>
#include <vector>

#include "gui/draw/NColor.h"
#include "gui/draw/NRect.h"

/** An image in memory, row by row from the top. */
class NBitmap {
public:
    NBitmap() = default;
    explicit NBitmap(NSize size) { Create(size); }

    /** Makes it transparent and of this size; one that has the size already keeps its pixels. */
    void Create(NSize size);
    void Clear() { *this = {}; }

    int GetWidth() const { return size_.width; }
    int GetHeight() const { return size_.height; }
    NSize GetSize() const { return size_; }
    NRect GetRect() const { return NRect::Of(size_); }
    bool IsEmpty() const { return size_.IsEmpty(); }

    NColor* GetRow(int y) { return pixels_.data() + std::ptrdiff_t{size_.width} * y; }
    const NColor* GetRow(int y) const { return pixels_.data() + std::ptrdiff_t{size_.width} * y; }
    std::span<NColor> GetPixels() { return pixels_; }
    std::span<const NColor> GetPixels() const { return pixels_; }

    /** Scales the image. */
    void Resize(NSize size);
    void FlipVertical();

    /** Gives every pixel the hue of the colour, as far as its alpha covers. */
    void ColorizeHue(NColor color);
    /** Gives every pixel hue and saturation of the colour, as far as its alpha covers. */
    void Colorize(NColor color);
    /** Multiplies the saturation of every pixel and adds to it, out of 255. */
    void AdjustSaturation(float factor, int offset);

private:
    std::vector<NColor> pixels_;
    NSize size_;
};
