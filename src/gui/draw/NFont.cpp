#include "gui/draw/NFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <cmath>

#include "core/NException.h"
#include "core/NTranslate.h"
#include "gui/draw/NEmoji.h"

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

constexpr bool IsHighSurrogate(char32_t unit) { return (unit & 0xFFFFFC00) == 0xD800; }
constexpr bool IsLowSurrogate(char32_t unit) { return (unit & 0xFFFFFC00) == 0xDC00; }

/** Whether it neither shows nor takes room. */
bool IsControl(char32_t character) {
    return (character < U' ' && character != U'\t') || IsLowSurrogate(character);
}

}  // namespace

void NFont::LoadFromMemory(NMemoryBlock file) { SetFace(std::make_unique<NFontFace>(std::move(file))); }

void NFont::OpenSystemFont(const NString& name, bool isBold, bool isItalic, bool acceptsAnyStyle) {
    SetFace(std::make_unique<NFontFace>(NFindSystemFont(name, isBold, isItalic, acceptsAnyStyle).path));
    SetStyle(isBold, isItalic);
}

void NFont::SetFace(std::unique_ptr<NFontFace> face) {
    face_ = std::move(face);
    ascent_ = descent_ = lineHeight_ = 0;
    ForgetGlyphs();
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
    ForgetGlyphs();
}

void NFont::SetSize(double height, double width) {
    constexpr double limit = 4096;
    const bool isSane = face_ && std::abs(height) < limit && std::abs(width) < limit;
    if (!isSane || FT_Set_Char_Size(face_->Get(), ToUnits(width), ToUnits(height), 0, 0) != 0 ||
        face_->Get()->size->metrics.height <= 0)
        throw NException(NTranslate("The font does not have the required size."));

    const FT_Size_Metrics& metrics = face_->Get()->size->metrics;
    height_ = height;
    width_ = width;
    ascent_ = static_cast<int>(metrics.ascender / unitsPerPixel);
    descent_ = static_cast<int>(-(metrics.descender / unitsPerPixel));
    lineHeight_ = std::max(static_cast<int>(metrics.height / unitsPerPixel), ascent_ + descent_);
    ForgetGlyphs();
}

void NFont::SetLineHeight(int height) {
    ascent_ += height - lineHeight_;
    lineHeight_ = height;
    ForgetGlyphs();
}

void NFont::ForgetGlyphs() {
    glyphs_.clear();
    substitutes_.clear();
}

/** Takes a character that the face lacks from another font. False when there is none. */
bool NFont::TakeFromOtherFont(NGlyph& glyph, const Key& key) const {
    const std::optional<NFontInFile> source = NFindFontWith(key.character);
    if (!source) return false;
    if (source->hasPictures) {
        glyph = NLoadEmoji(*source, key.character, std::abs(height_));
        glyph.top += ascent_;
        return true;
    }
    const NFont* const substitute = GetSubstitute(*source);
    if (!substitute) return false;
    substitute->DrawGlyph(glyph, key);
    glyph.top += ascent_ - substitute->ascent_;
    return true;
}

/** Null when the font cannot be used. */
const NFont* NFont::GetSubstitute(const NFontInFile& source) const {
    const auto known = std::ranges::find(substitutes_, source, &Substitute::source);
    if (known != substitutes_.end()) return known->font.get();

    auto font = std::make_unique<NFont>();
    const bool isUsable = NGuard(false, [&] {
        font->SetFace(std::make_unique<NFontFace>(source.path, source.index));
        font->SetSize(height_, width_);
        return true;
    });
    if (!isUsable) font.reset();
    return substitutes_.emplace_back(source, std::move(font)).font.get();
}

const NGlyph& NFont::GetGlyph(char32_t character, int quarters) const {
    const auto [place, isNew] = glyphs_.try_emplace({character, quarters});
    NGlyph& glyph = place->second;
    if (!isNew || !face_ || IsControl(character)) return glyph;
    const bool isLacking = character > U' ' && FT_Get_Char_Index(face_->Get(), character) == 0;
    if (!isLacking || !TakeFromOtherFont(glyph, place->first)) DrawGlyph(glyph, place->first);
    return glyph;
}

/** Hints glyphs only from top to bottom: so they stand sharp on their line, and as wide as designed. */
void NFont::DrawGlyph(NGlyph& glyph, const Key& key) const {
    constexpr FT_Int32 flags = FT_LOAD_TARGET_LIGHT | FT_LOAD_FORCE_AUTOHINT | FT_LOAD_NO_BITMAP;
    if (FT_Load_Char(face_->Get(), key.character, flags) != 0) return;
    const FT_GlyphSlot slot = face_->Get()->glyph;
    glyph.advance = GetUnhintedAdvance(*slot) * stretch_;

    FT_Outline_Translate(&slot->outline, key.quarters * unitsPerPixel / 4, 0);
    if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) != 0) return;
    glyph.mask = ReadMask(slot->bitmap);
    glyph.left = slot->bitmap_left;
    glyph.top = ascent_ - slot->bitmap_top;
}

double NFont::GetAdvance(char32_t character) const {
    return IsControl(character) ? 0 : GetGlyph(character).advance + spaceBetweenChars;
}

char32_t NFont::ReadCharacter(const NString& text, int place) {
    const char32_t unit = text[place];
    const char32_t next = place + 1 < text.Length() ? text[place + 1] : 0;
    if (!IsHighSurrogate(unit) || !IsLowSurrogate(next)) return unit;
    return 0x10000 + ((unit - 0xD800) << 10) + (next - 0xDC00);
}

int NFont::GetTextWidth(const NString& text) const {
    double width = 0;
    for (int place = 0; place < text.Length(); ++place) width += GetAdvance(ReadCharacter(text, place));
    return static_cast<int>(std::ceil(width));
}

int NFont::FitLine(const NString& text, int width) const {
    double pen = 0;
    int count = 0;
    for (; count < text.Length(); ++count) {
        pen += GetAdvance(ReadCharacter(text, count));
        if (text[count] == u'\n' || pen > width) break;
    }
    return count;
}
