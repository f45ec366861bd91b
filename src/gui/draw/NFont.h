#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "core/NString.h"
#include "gui/draw/NAlphaMask.h"
#include "gui/draw/NBitmap.h"
#include "gui/draw/NFontFace.h"
#include "gui/draw/NSystemFonts.h"

/** A character as a mask or, for emoji, as a picture, and where that stands. */
struct NGlyph {
    NAlphaMask mask;
    NBitmap picture;
    int left = 0;        // columns from the pen to the mask or the picture
    int top = 0;         // rows from the top of the line to it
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
    const NGlyph& GetGlyph(char32_t character, int quarters = 0) const;
    /** How far a character moves the pen. Control characters leave it where it is. */
    double GetAdvance(char32_t character) const;
    /**
     * The character that a text has there. The first half of a surrogate pair stands for the whole character,
     * the second half for nothing that could be seen.
     */
    static char32_t ReadCharacter(const NString& text, int place);

    /** In whole pixels, rounded up. */
    int GetTextWidth(const NString& text) const;
    /** How many characters have room in a line, at most to the end of the text's first line. */
    int FitLine(const NString& text, int width) const;

private:
    struct Key {
        char32_t character;
        int quarters;

        bool operator==(const Key&) const = default;
    };
    struct Hash {
        std::size_t operator()(Key key) const { return std::size_t{key.character} * 4 + key.quarters; }
    };

    void SetFace(std::unique_ptr<NFontFace> face);
    void ForgetGlyphs();
    void DrawGlyph(NGlyph& glyph, const Key& key) const;
    bool TakeFromOtherFont(NGlyph& glyph, const Key& key) const;
    const NFont* GetSubstitute(const NFontInFile& source) const;

    std::unique_ptr<NFontFace> face_;
    double stretch_ = 1;  // widens characters where the face has no bold style
    int ascent_ = 0;
    int descent_ = 0;
    int lineHeight_ = 0;
    double height_ = 0;  // as SetSize was told
    double width_ = 0;
    mutable std::unordered_map<Key, NGlyph, Hash> glyphs_;
    /** Installed fonts that have characters which the face lacks. */
    struct Substitute {
        NFontInFile source;
        std::unique_ptr<NFont> font;
    };
    mutable std::vector<Substitute> substitutes_;
};
