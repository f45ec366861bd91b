#pragma once

#include <memory>
#include <optional>
#include <variant>

#include "core/NObject.h"
#include "gui/core/NTextAlignment.h"
#include "values/NValue.h"

class NAlphaMask;
class NBitmap;
class NContentCustomItem;
enum class NAlignment : std::uint8_t;
enum class NStdBitmap;
enum class NStdColor;
enum class NStdFont;
enum class NStdIcon;

/** What controls, list rows and menu entries show: a text, an image, both, or an item that draws itself. */
struct NContentData {
    enum class ImagePosition { Right, Left, Below, Above };
    struct Borders {
        int x = 0;
        int y = 0;
    };

    /** Answers anew each time, from what is attached. */
    template <class T> using Source = T (*)(const NContentData& content);

    struct Text : std::variant<std::monostate, NString, Source<NString>> {
        using variant::variant;
        Text(const char* text) : variant(NString::Copy(text)) {}
    };

    bool HasText() const { return text.index() != 0; }
    bool HasImage() const { return image.index() != 0; }

    NString GetText() const {
        if (const auto* source = std::get_if<Source<NString>>(&text)) return (*source)(*this);
        return HasText() ? std::get<NString>(text) : NString();
    }

    /** Back to the defaults, except for the alignment. */
    void Clear() { *this = {.alignment = alignment}; }

    Text text = {};
    int textAlignment = NTextAlignment::Middle;
    int textOpacity = 255;
    NStdColor textColor = {};
    std::optional<std::uint32_t> ownTextColor = {};  // 0xAARRGGBB, instead of the style's
    std::optional<NStdFont> font = {};               // without one, that of the control

    std::variant<std::monostate, NBitmap*, NAlphaMask*, NStdIcon, NStdBitmap, Source<NBitmap*>> image = {};
    int imageFit = 0;  // NBitmapFit
    int imageOpacity = 255;
    NStdColor maskColor = NStdColor{1};
    ImagePosition imagePosition = ImagePosition::Left;
    int spacing = 0;  // between text and image, where the style has less

    std::shared_ptr<const NContentCustomItem> customItem = {};  // shown instead of text and image

    std::optional<Borders> borders = {};       // instead of the style's
    NAlignment alignment = NAlignment{5};      // of all this in a larger rectangle: left, top
    std::shared_ptr<NObject> attachment = {};  // for the use of who made the content
};

/** A content that many controls and items share. A change gives its maker a content of its own. */
class NContentDataRef {
public:
    NContentDataRef(NContentData content = {})
        : content_(std::make_shared<NContentData>(std::move(content))) {}
    NContentDataRef(NString text, int textAlignment = NTextAlignment::Middle | NTextAlignment::SingleLine)
        : NContentDataRef(NContentData{.text = std::move(text), .textAlignment = textAlignment}) {}
    NContentDataRef(const char* text) : NContentDataRef(NString::Copy(text)) {}
    NContentDataRef(const char16_t* text) : NContentDataRef(NString(text)) {}

    NContentDataRef(const NContentDataRef&) = default;
    NContentDataRef& operator=(const NContentDataRef&) = default;

    const NContentData& operator*() const { return *content_; }
    const NContentData* operator->() const { return content_.get(); }

    template <class Change> void Edit(Change change) {
        NContentData changed = *content_;
        change(changed);
        *this = std::move(changed);
    }

private:
    std::shared_ptr<const NContentData> content_;
};

/** Shows what the value is now. */
inline NContentDataRef NCreateContent(const NValue& value) { return value.GetText(); }
