#pragma once

#include <memory>
#include <unordered_map>

#include "core/NString.h"
#include "gui/draw/NAlphaMask.h"
#include "streams/NMemoryBlock.h"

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

/** A font in one size. Sizes are in pixels; a font has none until SetSize. */
class NFont {
public:
    int spaceBetweenChars = 0;

    /** Loads a font file. Throws when it is none. */
    void LoadFromMemory(NMemoryBlock file);
    /** Loads an installed font, if need be in another style. Throws when there is none of the name. */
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
    /** The same, but ends behind a blank where the next word does not fit. */
    NFittingText FitLineWrapped(const NString& text, int width) const;

private:
    struct Face;

    std::shared_ptr<Face> face_;
    int ascent_ = 0;
    int descent_ = 0;
    int lineHeight_ = 0;
    mutable std::unordered_map<char16_t, NGlyph> glyphs_;
};
