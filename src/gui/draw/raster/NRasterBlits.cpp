#include "gui/draw/raster/NRasterBlits.h"

#include <algorithm>
#include <vector>

#include "gui/draw/raster/NAlphablend.h"
#include "gui/draw/raster/NRasterOps.h"

namespace {

/** Columns or rows, both ends included. */
struct Range {
    int first;
    int last;
};

/** What the columns, or rows, of a rectangle show of a bitmap. */
class Samples {
public:
    int first = 0;                  // the first one that shows something
    std::vector<int> places;        // which column of the bitmap each one shows
    std::vector<int> sharesOfNext;  // and how much of the next one, out of the full share

    int GetCount() const { return static_cast<int>(places.size()); }

    /** Shows a part again and again, without what lies outside the bitmap. */
    static Samples Repeat(Range rectangle, Range visible, Range part, int bitmapSize) {
        part = {std::max(part.first, 0), std::min(part.last, bitmapSize - 1)};
        Samples samples;
        if (part.last < part.first) return samples;
        for (int i = visible.first; i <= visible.last; ++i)
            samples.Add(i, part.first + (i - rectangle.first) % (part.last - part.first + 1), 0);
        return samples;
    }

    /** Shows a part from its first to its last pixel, but nothing where it leaves the bitmap. */
    static Samples Scale(Range rectangle, Range visible, Range part, int bitmapSize, int fullShare) {
        Samples samples;
        const std::int64_t length = std::int64_t{part.last} - part.first;
        if (length < 0) return samples;
        const int steps = std::max(rectangle.last - rectangle.first, 1);
        for (int i = visible.first; i <= visible.last; ++i) {
            const std::int64_t way = (i - rectangle.first) * length;
            const std::int64_t place = part.first + way / steps;
            const std::int64_t rest = way % steps;
            if (0 <= place && place + (rest != 0) < bitmapSize)
                samples.Add(i, static_cast<int>(place), static_cast<int>(rest * fullShare / steps));
        }
        return samples;
    }

private:
    void Add(int column, int place, int shareOfNext) {
        if (places.empty()) first = column;
        places.push_back(place);
        sharesOfNext.push_back(shareOfNext);
    }
};

/** The colour between four pixels. It loses up to two steps of 255, as the raster modes do. */
NColor Sample(const NBitmap& bitmap, int x, int shareOfNextColumn, int y, int shareOfNextRow) {
    const auto sampleRow = [&](int row) {
        const NColor* pixel = bitmap.GetRow(row) + x;
        if (bitmap.GetWidth() == 1) return *pixel;
        return NColor::Mix(pixel[0], pixel[shareOfNextColumn != 0], shareOfNextColumn);
    };
    return NColor::Mix(sampleRow(y), sampleRow(y + (shareOfNextRow != 0)), shareOfNextRow);
}

/** Draws nearly all scaled images. They lose nothing, however many lie on each other. */
void DrawSmoothly(NBitmap& target, const NBitmap& bitmap, const Samples& columns, const Samples& rows,
                  std::uint8_t alpha) {
    const auto [left, right] = std::ranges::minmax(columns.places);
    const int width = std::min(right + 2, bitmap.GetWidth()) - left;
    std::vector<NColor> mixed(static_cast<std::size_t>(bitmap.GetWidth()) + 1);
    for (int i = 0; i < rows.GetCount(); ++i) {
        const int share = rows.sharesOfNext[i];
        const NColor* upper = bitmap.GetRow(rows.places[i]) + left;
        const NColor* lower = share == 0 ? upper : upper + bitmap.GetWidth();
        NMixRows(&mixed[left], width, upper, lower, share, alpha);
        NAlphablendScaledRow(target.GetRow(rows.first + i) + columns.first, columns.GetCount(), mixed.data(),
                             columns.places.data(), columns.sharesOfNext.data());
    }
}

}  // namespace

void NBlitScaled(NBitmap& target, const NRect& clip, const NRect& destination, const NBitmap& bitmap,
                 const NRect& part, NBitmapFill fill, std::uint8_t alpha, NColorOp mode) {
    const NRasterOps* ops = NRasterOps::Find(mode);
    const NRect visible = destination & clip;
    if (!ops || visible.IsEmpty()) return;

    const bool isSmooth = mode == NColorOp::Alphablend;
    const auto sample = [&](Range rectangle, Range seen, Range source, int size, NBitmapFill repeats) {
        if (fill == repeats || fill == NBitmapFill::Pattern)
            return Samples::Repeat(rectangle, seen, source, size);
        return Samples::Scale(rectangle, seen, source, size, isSmooth ? 256 : 255);
    };
    const Samples columns = sample({destination.left, destination.right}, {visible.left, visible.right},
                                   {part.left, part.right}, bitmap.GetWidth(), NBitmapFill::HPattern);
    const Samples rows = sample({destination.top, destination.bottom}, {visible.top, visible.bottom},
                                {part.top, part.bottom}, bitmap.GetHeight(), NBitmapFill::VPattern);
    if (columns.GetCount() == 0) return;
    if (isSmooth) return DrawSmoothly(target, bitmap, columns, rows, alpha);

    std::vector<NColor> run(columns.places.size());
    for (int i = 0; i < rows.GetCount(); ++i) {
        const int row = rows.places[i];
        for (int x = 0; x < columns.GetCount(); ++x) {
            run[x] = bitmap.GetRow(row)[columns.places[x]];
            if (fill != NBitmapFill::Pattern)
                run[x] =
                    Sample(bitmap, columns.places[x], columns.sharesOfNext[x], row, rows.sharesOfNext[i]);
        }
        ops->Blit(target.GetRow(rows.first + i) + columns.first, columns.GetCount(), run.data(), alpha);
    }
}
