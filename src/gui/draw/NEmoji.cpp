#include "gui/draw/NEmoji.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <cmath>

#include "core/NException.h"

/** The mean colour of a part of a picture, whose colours are multiplied by their alpha. */
static NColor GetMean(const FT_Bitmap& picture, const NRect& part) {
    int sums[4] = {};
    for (int y = part.top; y <= part.bottom; ++y) {
        const unsigned char* const row = picture.buffer + std::ptrdiff_t{picture.pitch} * y;
        for (int i = 4 * part.left; i < 4 * (part.right + 1); ++i) sums[i % 4] += row[i];
    }
    const auto [blue, green, red, alpha] = sums;
    if (alpha == 0) return {};
    const auto divide = [alpha](int sum) {
        return static_cast<std::uint8_t>(std::min(sum * 255 / alpha, 255));
    };
    return {divide(blue), divide(green), divide(red),
            static_cast<std::uint8_t>(alpha / (part.Width() * part.Height()))};
}

static NBitmap Shrink(const FT_Bitmap& picture, double scale) {
    const auto width = static_cast<int>(picture.width), height = static_cast<int>(picture.rows);
    NBitmap small({static_cast<int>(std::ceil(width * scale)), static_cast<int>(std::ceil(height * scale))});
    const auto getStart = [scale](int place, int extent) {
        return std::min(static_cast<int>(place / scale), extent - 1);
    };
    for (int y = 0; y < small.GetHeight(); ++y) {
        for (int x = 0; x < small.GetWidth(); ++x) {
            const int left = getStart(x, width), top = getStart(y, height);
            small.GetRow(y)[x] = GetMean(picture, {left, top, std::max(getStart(x + 1, width) - 1, left),
                                                   std::max(getStart(y + 1, height) - 1, top)});
        }
    }
    return small;
}

NGlyph NLoadEmoji(const NFontInFile& font, char32_t character, double height) {
    return NGuard(NGlyph(), [&] {
        const NFontFace file(font.path, font.index, NFontFace::Characters::Pictures);
        const FT_Face face = file.Get();
        NGlyph glyph;
        const bool isLoaded =
            FT_Select_Size(face, 0) == 0 && FT_Load_Char(face, character, FT_LOAD_COLOR) == 0;
        if (!isLoaded || face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA) return glyph;
        const double scale = height / face->size->metrics.y_ppem;
        glyph.picture = Shrink(face->glyph->bitmap, scale);
        glyph.top = -static_cast<int>(std::lround(face->glyph->bitmap_top * scale));
        glyph.advance = glyph.picture.GetWidth();
        return glyph;
    });
}
