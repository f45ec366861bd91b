#include "gui/draw/NFontFace.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "core/NInvalidContents.h"
#include "streams/NEncoding.h"

NFontFace::NFontFace(NMemoryBlock file) : file_(std::move(file)) {
    const NBytes bytes = file_.Bytes();
    OpenWith(Characters::Outlines, [&](FT_Face* face) {
        return FT_New_Memory_Face(library_.get(), bytes.data(), static_cast<FT_Long>(bytes.size()), 0, face);
    });
}

NFontFace::NFontFace(const NString& path, int index, Characters characters) {
    OpenWith(characters,
             [&](FT_Face* face) { return FT_New_Face(library_.get(), NToUTF8(path).c_str(), index, face); });
}

template <class Open> void NFontFace::OpenWith(Characters characters, Open open) {
    FT_Library library = nullptr;
    FT_Init_FreeType(&library);
    library_.reset(library);

    FT_Face face = nullptr;
    const FT_Error error = open(&face);
    face_.reset(face);
    const bool hasOutlines = error == 0 && FT_IS_SCALABLE(face);
    if (error == 0 && hasOutlines == (characters == Characters::Outlines)) return;
    throw NInvalidContents(error == FT_Err_Unknown_File_Format ? NString("Unknown font file format.")
                                                               : NString("Invalid font file format."));
}

NString NFontFace::GetName() const {
    const NString family = NFromUTF8(face_->family_name ? face_->family_name : "");
    const NString style = NFromUTF8(face_->style_name ? face_->style_name : "");
    for (const NString& plain : {NString(), NString("regular"), NString("italic"), NString("bold")})
        if (NString::CompareNoCase(style, plain) == 0) return family;
    return family + " " + style;
}

bool NFontFace::IsBold() const { return face_->style_flags & FT_STYLE_FLAG_BOLD; }
bool NFontFace::IsItalic() const { return face_->style_flags & FT_STYLE_FLAG_ITALIC; }

void NFontFace::Close::operator()(FT_Library library) const { FT_Done_FreeType(library); }
void NFontFace::Close::operator()(FT_Face face) const { FT_Done_Face(face); }
