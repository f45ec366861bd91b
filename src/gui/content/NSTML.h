#pragma once

#include <map>
#include <memory>

#include "core/NString.h"
#include "gui/content/NContentCustomItem.h"
#include "gui/content/NSTMLContainer.h"
#include "gui/content/NSTMLImage.h"

/**
 * Rich text: paragraphs with styles, images, lists and tables. Controls, menus and lists show it as their
 * content, and share it.
 *
 *     button.SetContent(NContentData{.customItem = NSTML::Read("<b>Gain</b><p>Makes it louder.")});
 *
 * Tags: <p> begins a paragraph, as <left>, <center>, <right> and <justify> do; <b> <i> <s> <l1>..<l4> choose
 * a font and <cred> <cgreen> <cblue> <clight> <cdark> a colour; <li> is an item of a list, <tr> and <td> make
 * tables, <img> <hline> <rectangle> <indicator> draw. A <tagset> names several tags.
 */
class NSTML : public NContentCustomItem {
public:
    /** How a text is read. */
    struct Options {
        bool isSingleLine = false;  // unless a paragraph says otherwise
        int paragraphGap = 0;       // above paragraphs and tables
    };

    NSTML() = default;

    /** Reads as much of a text as there is without mistakes. */
    static std::shared_ptr<NSTML> Read(const NString& markup, Options options);
    static std::shared_ptr<NSTML> Read(const NString& markup) { return Read(markup, {}); }
    /** Makes a text from elsewhere, such as a file name, safe to stand in markup. */
    static NString Escape(const NString& text);

    /** Adds a text. Throws at the first mistake; what stands before that stays. */
    void Add(const NString& markup, Options options);

    /** Is shown by `<img number=3>`. A bitmap must outlive the text. */
    void SetImage(int number, NSTMLImage::Source image) { images_[number] = image; }
    NSTMLImage::Source GetImage(int number) const;

    void Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const override;
    NSize GetNaturalSize(const NContentData& content, NDrawer& drawer) const override;
    int GetMinimalWidth(const NContentData& content, NDrawer& drawer) const override;
    int GetWidthForHeight(const NContentData& content, NDrawer& drawer, int height) const override;
    NSize GetSizeForWidth(const NContentData& content, NDrawer& drawer, int width) const override;
    bool CanWrap() const override { return items_.CanWrap(); }

private:
    NSTMLContext GetContext(const NContentData& content, NDrawer& drawer) const;

    NSTMLContainer items_;
    std::map<int, NSTMLImage::Source> images_;
};
