#pragma once

#include <cstddef>
#include <span>
#include <utility>
#include <vector>

#include "core/NAttachments.h"
#include "core/NRect.h"

/** Throws when there is no room for so many pixels. */
std::size_t NCountPixels(NSize size);

/** The pixels of an image, row by row from the top. */
template <class Pixel> class NPixelGrid {
public:
    NPixelGrid() = default;
    explicit NPixelGrid(NSize size) { Create(size); }

    NPixelGrid(const NPixelGrid&) = default;
    NPixelGrid(NPixelGrid&& other) noexcept : attachments(std::move(other.attachments)) { Swap(other); }
    /** The attachments stay. */
    NPixelGrid& operator=(NPixelGrid other) noexcept {
        Swap(other);
        return *this;
    }

    /** Makes the image blank and of this size; one that has the size already keeps its pixels. */
    void Create(NSize size) {
        if (size.IsEmpty()) size = {};
        if (size == size_) return;
        pixels_.assign(NCountPixels(size), {});
        size_ = size;
    }
    void Clear() { Create({}); }

    int GetWidth() const { return size_.width; }
    int GetHeight() const { return size_.height; }
    NSize GetSize() const { return size_; }
    NRect GetRect() const { return NRect::Of(size_); }
    bool IsEmpty() const { return size_.IsEmpty(); }

    Pixel* GetRow(int y) { return pixels_.data() + std::ptrdiff_t{size_.width} * y; }
    const Pixel* GetRow(int y) const { return pixels_.data() + std::ptrdiff_t{size_.width} * y; }
    std::span<Pixel> GetPixels() { return pixels_; }
    std::span<const Pixel> GetPixels() const { return pixels_; }

    /** What other parts of the program keep with the image. */
    NAttachments attachments;

private:
    void Swap(NPixelGrid& other) noexcept {
        std::swap(pixels_, other.pixels_);
        std::swap(size_, other.size_);
    }

    std::vector<Pixel> pixels_;
    NSize size_;
};
