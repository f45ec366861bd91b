#include "gui/draw/NFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <cmath>

#include "core/NException.h"
#include "core/NTranslate.h"
#include "gui/draw/NSystemFonts.h"

namespace {

constexpr int unitsPerPixel = 64;

/** A size below 0 means whole pixels. */
FT_F26Dot6 ToUnits(double size) {
    return static_cast<FT_F26Dot6>((size < 0 ? std::trunc(-size) : size) * unitsPerPixel);
}

NAlphaMask ReadMask(const FT_Bitmap& bitmap) {
    NAlphaMask mask({static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows)});
    for (int y = 0; y < mask.GetSize().height; ++y)
        std::copy_n(bitmap.buffer + std::ptrdiff_t{bitmap.pitch} * y, bitmap.width, mask.GetRow(y));
    return mask;
}

bool IsControl(char16_t character) { return character < u' ' && character != u'\t'; }

}  // namespace

void NFont::LoadFromMemory(NMemoryBlock file) { SetFace(std::make_unique<NFontFace>(std::move(file))); }

void NFont::OpenSystemFont(const NString& name, bool isBold, bool isItalic, bool acceptsAnyStyle) {
    SetFace(std::make_unique<NFontFace>(NFindSystemFont(name, isBold, isItalic, acceptsAnyStyle).path));
    SetStyle(isBold, isItalic);
}

void NFont::SetFace(std::unique_ptr<NFontFace> face) {
    face_ = std::move(face);
    ascent_ = descent_ = lineHeight_ = 0;
    glyphs_.clear();
}

void NFont::SetStyle(bool isBold, bool isItalic) {
    if (!face_) return;
    constexpr FT_Fixed one = 0x10000;
    FT_Matrix shape = {.xx = isBold && !face_->IsBold() ? one * 5 / 4 : one,
                       .xy = isItalic && !face_->IsItalic() ? one / 4 : 0,
                       .yx = 0,
                       .yy = one};
    FT_Set_Transform(face_->Get(), &shape, nullptr);
    glyphs_.clear();
}

void NFont::SetSize(double height, double width) {
    constexpr double limit = 4096;
    const bool isSane = face_ && std::abs(height) < limit && std::abs(width) < limit;
    if (!isSane || FT_Set_Char_Size(face_->Get(), ToUnits(width), ToUnits(height), 0, 0) != 0 ||
        face_->Get()->size->metrics.height <= 0)
        throw NException(NTranslate("Unable to accept required font size."));

    const FT_Size_Metrics& metrics = face_->Get()->size->metrics;
    ascent_ = static_cast<int>(metrics.ascender / unitsPerPixel);
    descent_ = static_cast<int>(-(metrics.descender / unitsPerPixel));
    lineHeight_ = std::max(static_cast<int>(metrics.height / unitsPerPixel), ascent_ + descent_);
    glyphs_.clear();
}

const NGlyph& NFont::GetGlyph(char16_t character) const {
    const auto [place, isNew] = glyphs_.try_emplace(character);
    NGlyph& glyph = place->second;
    if (!isNew || !face_) return glyph;

    constexpr FT_Int32 flags = FT_LOAD_RENDER | FT_LOAD_FORCE_AUTOHINT | FT_LOAD_NO_BITMAP;
    if (FT_Load_Char(face_->Get(), character, flags) != 0) return glyph;
    const FT_GlyphSlot slot = face_->Get()->glyph;
    glyph = {ReadMask(slot->bitmap), slot->bitmap_left, ascent_ - slot->bitmap_top,
             static_cast<int>(slot->advance.x / unitsPerPixel)};
    return glyph;
}

int NFont::GetAdvance(char16_t character) const {
    return IsControl(character) ? 0 : GetGlyph(character).advance + spaceBetweenChars;
}

int NFont::GetTextWidth(const NString& text) const {
    int width = 0;
    for (const char16_t character : text) width += GetAdvance(character);
    return width;
}

NFittingText NFont::FitLine(const NString& text, int width) const {
    NFittingText line;
    for (const char16_t character : text) {
        const int advance = GetAdvance(character);
        if (character == u'\n' || advance > width - line.width) break;
        line.width += advance;
        ++line.length;
    }
    return line;
}
