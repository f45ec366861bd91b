#include "gui/draw/NFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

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

/** In whole units, whose sums are exact. */
double GetUnhintedAdvance(const FT_GlyphSlotRec& slot) {
    constexpr double one = 0x10000;
    return std::round(slot.linearHoriAdvance / one * unitsPerPixel) / unitsPerPixel;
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
    stretch_ = isBold && !face_->IsBold() ? 1.25 : 1;
    constexpr FT_Fixed one = 0x10000;
    FT_Matrix shape = {.xx = static_cast<FT_Fixed>(one * stretch_),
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
        throw NException(NTranslate("The font does not have the required size."));

    const FT_Size_Metrics& metrics = face_->Get()->size->metrics;
    ascent_ = static_cast<int>(metrics.ascender / unitsPerPixel);
    descent_ = static_cast<int>(-(metrics.descender / unitsPerPixel));
    lineHeight_ = std::max(static_cast<int>(metrics.height / unitsPerPixel), ascent_ + descent_);
    glyphs_.clear();
}

void NFont::SetLineHeight(int height) {
    ascent_ += height - lineHeight_;
    lineHeight_ = height;
    glyphs_.clear();
}

/** Hints glyphs only from top to bottom: so they stand sharp on their line, and as wide as designed. */
const NGlyph& NFont::GetGlyph(char16_t character, int quarters) const {
    const auto [place, isNew] = glyphs_.try_emplace({character, quarters});
    NGlyph& glyph = place->second;
    if (!isNew || !face_) return glyph;

    constexpr FT_Int32 flags = FT_LOAD_TARGET_LIGHT | FT_LOAD_FORCE_AUTOHINT | FT_LOAD_NO_BITMAP;
    if (FT_Load_Char(face_->Get(), character, flags) != 0) return glyph;
    const FT_GlyphSlot slot = face_->Get()->glyph;
    glyph.advance = GetUnhintedAdvance(*slot) * stretch_;

    FT_Outline_Translate(&slot->outline, quarters * unitsPerPixel / 4, 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return glyph;
    glyph.mask = ReadMask(slot->bitmap);
    glyph.left = slot->bitmap_left;
    glyph.top = ascent_ - slot->bitmap_top;
    return glyph;
}

double NFont::GetAdvance(char16_t character) const {
    return IsControl(character) ? 0 : GetGlyph(character).advance + spaceBetweenChars;
}

int NFont::GetTextWidth(const NString& text) const {
    double width = 0;
    for (const char16_t character : text) width += GetAdvance(character);
    return static_cast<int>(std::ceil(width));
}

int NFont::FitLine(const NString& text, int width) const {
    double pen = 0;
    int count = 0;
    for (const char16_t character : text) {
        pen += GetAdvance(character);
        if (character == u'\n' || pen > width) break;
        ++count;
    }
    return count;
}
