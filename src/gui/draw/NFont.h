#pragma once

#include <memory>
#include <unordered_map>

#include "core/NString.h"
#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NFontFace.h"

/** A character as a mask, and where that stands. */
struct NGlyph {
    NAlphaMask mask;
    int left = 0;     // columns from the pen to the mask
    int top = 0;      // rows from the top of the line to the mask
    int advance = 0;  // columns from the pen to that of the next character
};

/** The beginning of a text that fits into a line. */
struct NFittingText {
    int length = 0;
    int width = 0;
};

/** A font in one size, in pixels. It draws nothing until it has both a face and a size. */
class NFont {
public:
    int spaceBetweenChars = 0;

    /** Loads a font file. Throws when it is none. */
    void LoadFromMemory(NMemoryBlock file);
    /** Loads an installed font. Throws when there is none of the name, or none in the style. */
    void OpenSystemFont(const NString& name, bool isBold, bool isItalic, bool acceptsAnyStyle = false);

    /** Slants and widens the characters of a font that lacks the style. */
    void SetStyle(bool isBold, bool isItalic);
    /** Without a width, characters keep their proportions. Throws when the font has no such size. */
    void SetSize(double height, double width = 0);

    int GetAscent() const { return ascent_; }
    int GetDescent() const { return descent_; }
    int GetLineHeight() const { return lineHeight_; }

    const NGlyph& GetGlyph(char16_t character) const;
    /** How far a character moves the pen. Control characters leave it where it is. */
    int GetAdvance(char16_t character) const;

    int GetTextWidth(const NString& text) const;
    /** What a line of this width holds, at most to the end of the text's first line. */
    NFittingText FitLine(const NString& text, int width) const;

private:
    void SetFace(std::unique_ptr<NFontFace> face);

    std::unique_ptr<NFontFace> face_;
    int ascent_ = 0;
    int descent_ = 0;
    int lineHeight_ = 0;
    mutable std::unordered_map<char16_t, NGlyph> glyphs_;
};
