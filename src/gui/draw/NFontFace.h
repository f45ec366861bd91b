#pragma once

#include <memory>

#include "core/NString.h"
#include "streams/NMemoryBlock.h"

struct FT_FaceRec_;
struct FT_LibraryRec_;

/** An open font file, for the use of FreeType. */
class NFontFace {
public:
    enum class Characters { Outlines, Pictures };

    /** Throws when the file is no font, or has not such characters. */
    explicit NFontFace(NMemoryBlock file);
    explicit NFontFace(const NString& path, int index = 0, Characters characters = Characters::Outlines);

    NFontFace(const NFontFace&) = delete;
    NFontFace& operator=(const NFontFace&) = delete;

    FT_FaceRec_* Get() const { return face_.get(); }

    /** The family, and the style where that is more than bold or italic: "Roboto", "Roboto Light". */
    NString GetName() const;
    bool IsBold() const;
    bool IsItalic() const;

private:
    struct Close {
        void operator()(FT_LibraryRec_* library) const;
        void operator()(FT_FaceRec_* face) const;
    };

    template <class Open> void OpenWith(Characters characters, Open open);

    NMemoryBlock file_;
    std::unique_ptr<FT_LibraryRec_, Close> library_;
    std::unique_ptr<FT_FaceRec_, Close> face_;
};
