#include "gui/raster/NRasterBlits.h"

#include <algorithm>
#include <vector>

#include "gui/raster/NAlphablend.h"
#include "gui/raster/NRasterOps.h"

namespace {

/** Columns or rows of a rectangle. */
struct Range {
    int first;
    int last;
};
Range GetColumns(const NRect& rectangle) { return {rectangle.left, rectangle.right}; }
Range GetRows(const NRect& rectangle) { return {rectangle.top, rectangle.bottom}; }

/** What columns, or rows, of the target show of a bitmap: its first and last place in the first and last one.
 */
struct Samples {
    int first = 0;
    std::vector<NSample> places;

    Samples(Range destination, Range clip, Range part, int bitmapSize, bool isRepeated) {
        if (isRepeated) part = {std::max(part.first, 0), std::min(part.last, bitmapSize - 1)};
        if (part.last < part.first) return;
        const std::int64_t partLength = std::int64_t{part.last} - part.first;
        const int steps = std::max(destination.last - destination.first, 1);

        first = std::max(destination.first, clip.first);
        for (int i = first; i <= std::min(destination.last, clip.last); ++i) {
            const std::int64_t step = i - destination.first;
            const std::int64_t way = isRepeated ? step % (partLength + 1) * steps : step * partLength;
            const std::int64_t place = part.first + way / steps;
            const int share = static_cast<int>(way % steps * 255 / steps);
            const bool isInside = 0 <= place && place + (way % steps != 0) < bitmapSize;
            if (isInside)
                places.push_back({static_cast<int>(place), share});
            else if (places.empty())
                ++first;
        }
    }
};

/** The colour between four pixels. It loses up to two steps of 255, as the raster modes do. */
NColor Sample(const NBitmap& bitmap, NSample column, NSample row) {
    const auto sampleRow = [&](int y) {
        const NColor* pixel = bitmap.GetRow(y) + column.first;
        if (bitmap.GetWidth() == 1) return *pixel;
        return NColor::Mix(pixel[0], column.shareOfSecond == 0 ? pixel[0] : pixel[1], column.shareOfSecond);
    };
    return NColor::Mix(sampleRow(row.first), sampleRow(row.first + (row.shareOfSecond != 0)),
                       row.shareOfSecond);
}

/** In this mode nearly all scaled images are drawn. They lose nothing, however many lie on each other. */
void AlphablendScaled(NBitmap& target, const NBitmap& bitmap, const Samples& columns, const Samples& rows,
                      std::uint8_t alpha) {
    const auto [left, right] = std::ranges::minmax(columns.places, {}, &NSample::first);
    const int width = std::min(right.first + 2, bitmap.GetWidth()) - left.first;
    std::vector<NColor> mixed(static_cast<std::size_t>(bitmap.GetWidth()) + 1);
    int y = rows.first;
    for (const NSample row : rows.places) {
        const NColor* upper = bitmap.GetRow(row.first) + left.first;
        const NColor* lower = upper + (row.shareOfSecond != 0 ? bitmap.GetWidth() : 0);
        NMixImageRows(&mixed[left.first], width, upper, lower, row.shareOfSecond, alpha);
        NAlphablendSamples(target.GetRow(y++) + columns.first, static_cast<int>(columns.places.size()),
                           mixed.data(), columns.places.data());
    }
}

}  // namespace

void NBlitScaled(NBitmap& target, const NRect& clip, const NRect& destination, const NBitmap& bitmap,
                 const NRect& part, NBitmapFill fill, std::uint8_t alpha, NColorOp mode) {
    const bool repeatsColumns = fill == NBitmapFill::HPattern || fill == NBitmapFill::Pattern;
    const bool repeatsRows = fill == NBitmapFill::VPattern || fill == NBitmapFill::Pattern;
    const Samples columns(GetColumns(destination), GetColumns(clip), GetColumns(part), bitmap.GetWidth(),
                          repeatsColumns);
    const Samples rows(GetRows(destination), GetRows(clip), GetRows(part), bitmap.GetHeight(), repeatsRows);
    const NRasterOps* ops = NRasterOps::Find(mode);
    if (!ops || columns.places.empty()) return;

    const bool isScaled = fill != NBitmapFill::Pattern;
    if (isScaled && mode == NColorOp::Alphablend)
        return AlphablendScaled(target, bitmap, columns, rows, alpha);

    std::vector<NColor> run(columns.places.size());
    int y = rows.first;
    for (const NSample row : rows.places) {
        std::ranges::transform(columns.places, run.begin(), [&](NSample column) {
            return isScaled ? Sample(bitmap, column, row) : bitmap.GetRow(row.first)[column.first];
        });
        ops->Blit(target.GetRow(y++) + columns.first, static_cast<int>(run.size()), run.data(), alpha);
    }
}
