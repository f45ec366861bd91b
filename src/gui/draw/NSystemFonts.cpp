#include "gui/draw/NSystemFonts.h"

#include <algorithm>
#include <fontconfig/fontconfig.h>
#include <memory>
#include <vector>

#include "core/NException.h"
#include "core/NFormat.h"
#include "core/NTranslate.h"
#include "gui/draw/NFontFace.h"
#include "streams/NEncoding.h"
#include "streams/NFile.h"

static std::vector<NSystemFont> ScanSystemFonts() {
    std::vector<NSystemFont> fonts;
    const auto add = [&fonts](const NString& path, bool isDirectory) {
        if (isDirectory) return;
        try {
            const NFontFace face(path);
            fonts.push_back({face.GetName(), path, face.IsBold(), face.IsItalic()});
        } catch (const NException&) {
            // no font
        }
    };
    const NString ownFonts = NFile::GetSystemPath(NSystemFolder::Home) + "/.local/share/fonts";
    for (const NString& folder :
         {NFile::GetSystemPath(NSystemFolder::Fonts), NString("/usr/local/share/fonts"), ownFonts})
        if (NFile::DirectoryExists(folder)) NFile::ForEachFile(folder, add);

    std::ranges::sort(fonts, [](const NSystemFont& a, const NSystemFont& b) {
        const int order = NString::CompareNoCase(a.name, b.name);
        return order != 0 ? order < 0 : a.isItalic + a.isBold < b.isItalic + b.isBold;
    });
    return fonts;
}

const NSystemFont& NFindSystemFont(const NString& name, bool isBold, bool isItalic, bool acceptsAnyStyle) {
    static const std::vector<NSystemFont> fonts = ScanSystemFonts();
    const auto family = std::ranges::equal_range(fonts, name, NString::SortsBefore, &NSystemFont::name);
    if (family.empty())
        throw NException(NFormatText(NTranslate("The font {0} was not found on the system."), name));

    const auto font = std::ranges::find_if(family, [=](const NSystemFont& candidate) {
        return candidate.isBold == isBold && candidate.isItalic == isItalic;
    });
    if (font != family.end()) return *font;
    if (acceptsAnyStyle) return family.front();
    throw NException(
        NFormatText(NTranslate("The font {0} was not found on the system in the right style."), name));
}

template <auto destroy> struct Destroy {
    template <class Object> void operator()(Object* object) const { destroy(object); }
};
template <class Object, auto destroy> using Owned = std::unique_ptr<Object, Destroy<destroy>>;

/** What Fontconfig knows of all fonts, without a look into their files. The host has a copy of its own. */
struct SortedFonts {
    Owned<FcConfig, FcConfigDestroy> configuration{FcInitLoadConfigAndFonts()};
    Owned<FcFontSet, FcFontSetDestroy> fonts;

    /** Those that suit best come first. */
    SortedFonts() {
        const Owned<FcPattern, FcPatternDestroy> wanted(FcPatternBuild(
            nullptr, FC_FAMILY, FcTypeString, "sans-serif", FC_SCALABLE, FcTypeBool, FcTrue, nullptr));
        FcConfigSubstitute(configuration.get(), wanted.get(), FcMatchPattern);
        FcDefaultSubstitute(wanted.get());
        FcResult result = FcResultMatch;
        fonts.reset(FcFontSort(configuration.get(), wanted.get(), FcFalse, nullptr, &result));
    }
};

std::optional<NFontInFile> NFindFontWith(char32_t character) {
    static const SortedFonts sorted;
    const FcFontSet* const fonts = sorted.fonts.get();
    if (!fonts) return {};
    const auto is = [](FcPattern* font, const char* property) {
        FcBool value = FcFalse;
        return FcPatternGetBool(font, property, 0, &value) == FcResultMatch && value;
    };
    for (FcPattern* const font : std::span(fonts->fonts, fonts->nfont)) {
        FcCharSet* characters = nullptr;
        FcPatternGetCharSet(font, FC_CHARSET, 0, &characters);
        if (!is(font, FC_SCALABLE) || !characters || !FcCharSetHasChar(characters, character)) continue;
        FcChar8* path = nullptr;
        int index = 0;
        FcPatternGetString(font, FC_FILE, 0, &path);
        FcPatternGetInteger(font, FC_INDEX, 0, &index);
        return NFontInFile{NFromUTF8(reinterpret_cast<const char*>(path)), index, !is(font, FC_OUTLINE)};
    }
    return {};
}
