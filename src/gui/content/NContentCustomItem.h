#pragma once

#include "core/NRect.h"

class NDrawer;
struct NContentData;

/** A content that draws itself: a document, or a picture, which has one size. Sizes are without borders. */
class NContentCustomItem {
public:
    virtual ~NContentCustomItem() = default;

    virtual void Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const = 0;

    virtual NSize GetNaturalSize(const NContentData& content, NDrawer& drawer) const = 0;
    virtual int GetMinimalWidth(const NContentData& content, NDrawer& drawer) const {
        return GetNaturalSize(content, drawer).width;
    }
    virtual int GetWidthForHeight(const NContentData& content, NDrawer& drawer, int /*height*/) const {
        return GetNaturalSize(content, drawer).width;
    }
    /** The height that it needs in a width, and how much it uses of that. */
    virtual NSize GetSizeForWidth(const NContentData& content, NDrawer& drawer, int /*width*/) const {
        return GetNaturalSize(content, drawer);
    }
    virtual bool CanWrap() const { return false; }
};
