#pragma once

#include <memory>
#include <unordered_map>

#include "core/NString.h"
#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NFontFace.h"

/** A character as a mask, and where that stands. */
struct NGlyph {
    NAlphaMask mask;
    int left = 0;        // columns from the pen to the mask
    int top = 0;         // rows from the top of the line to the mask
    double advance = 0;  // columns from the pen to that of the next character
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
    /** Makes lines higher than the face asks for, or lower. The difference lies above the letters. */
    void SetLineHeight(int height);

    /** How a character looks when the pen stands so many quarters of a pixel, 0 to 3, right of a column. */
    const NGlyph& GetGlyph(char16_t character, int quarters = 0) const;
    /** How far a character moves the pen. Control characters leave it where it is. */
    double GetAdvance(char16_t character) const;

    /** In whole pixels, rounded up. */
    int GetTextWidth(const NString& text) const;
    /** How many characters have room in a line, at most to the end of the text's first line. */
    int FitLine(const NString& text, int width) const;

private:
    struct Key {
        char16_t character;
        int quarters;

        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(Key key) const { return std::size_t{key.character} * 4 + key.quarters; }
    };

    void SetFace(std::unique_ptr<NFontFace> face);

    std::unique_ptr<NFontFace> face_;
    double stretch_ = 1;  // widens characters where the face has no bold style
    int ascent_ = 0;
    int descent_ = 0;
    int lineHeight_ = 0;
    mutable std::unordered_map<Key, NGlyph, Hash> glyphs_;
};
