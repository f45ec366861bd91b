#pragma once

#include <memory>
#include <optional>
#include <variant>

#include "core/NObject.h"
#include "gui/content/NAlignment.h"
#include "gui/content/NContentCustomItem.h"
#include "gui/draw/NColor.h"
#include "gui/draw/NEmbeddedMask.h"
#include "gui/draw/NStdBitmap.h"
#include "gui/draw/NStdColor.h"
#include "gui/draw/NStdFont.h"
#include "gui/draw/NStdIcon.h"
#include "gui/draw/NTextAlignment.h"
#include "values/NValue.h"

class NBitmap;

/** What controls, list rows and menu entries show: a text, an image, both, or an item that draws itself. */
struct NContentData {
    enum class ImagePosition { Right, Left, Below, Above };

    /** Answers anew each time, from what is attached. */
    template <class T> using Source = T (*)(const NContentData& content);

    struct Text : std::variant<std::monostate, NString, Source<NString>> {
        using variant::variant;
        Text(const char* text) : variant(NString::Copy(text)) {}
    };

    Text text = {};
    int textAlignment = NTextAlignment::Middle;
    std::uint8_t textOpacity = 255;
    NStdColor textColor = NStdColor::Text;
    std::optional<NColor> ownTextColor = {};  // instead of the style's
    std::optional<NStdFont> font = {};        // without one, that of the control

    std::variant<std::monostate, const NBitmap*, const NAlphaMask*, NEmbeddedMask, NStdIcon, NStdBitmap,
                 Source<const NBitmap*>, std::shared_ptr<const NContentCustomItem>>
        image = {};
    int imageFit = 0;  // NBitmapFit
    std::uint8_t imageOpacity = 255;
    NStdColor maskColor = NStdColor::Shape;
    ImagePosition imagePosition = ImagePosition::Left;
    int spacing = 0;  // between text and image, where the style has less, in design units

    std::shared_ptr<const NContentCustomItem> customItem = {};  // shown instead of text and image

    std::optional<NSize> borders = {};           // at each side in design units, instead of the style's
    NAlignment alignment = NAlignment::TopLeft;  // where all this stands in a larger rectangle
    std::shared_ptr<NObject> attachment = {};    // for the use of who made the content

    bool HasText() const { return text.index() != 0; }
    bool HasImage() const { return image.index() != 0; }
    NString GetText() const;

    /** Back to the defaults, except for the alignment. */
    void Clear() { *this = {.alignment = alignment}; }
    void LoadFromXML(const NXMLItem& item);

    // Sizes with the borders. The drawer gives them the look of its control.
    /** When no line has to be broken. */
    NSize CalcSizeWithBorders(NDrawer& drawer) const;
    /** When all lines are broken that can be. */
    int CalcMinimalWidth(NDrawer& drawer) const;
    int CalcNaturalHeight(NDrawer& drawer) const;
    int CalcWidthAtHeight(NDrawer& drawer, int height) const;
    /** The height that it needs in this width, and how much it uses of that. */
    NSize CalcSizeAtWidth(NDrawer& drawer, int width) const;
    /** Whether its height depends on its width. */
    bool CanWrap() const;

    void Draw(NDrawer& drawer, const NRect& rectangle) const;

private:
    NSize GetBorders(const NDrawer& drawer) const;
    NRect Align(NDrawer& drawer, NRect rectangle) const;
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
