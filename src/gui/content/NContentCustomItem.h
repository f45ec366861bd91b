#pragma once

#include "core/NRect.h"

class NDrawer;
struct NContentData;

/** A content that draws itself, such as a document. Sizes are those without borders. */
class NContentCustomItem {
public:
    virtual ~NContentCustomItem() = default;

    virtual void Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const = 0;

    virtual NSize GetNaturalSize(const NContentData& content, NDrawer& drawer) const = 0;
    virtual int GetMinimalWidth(const NContentData& content, NDrawer& drawer) const = 0;
    virtual int GetWidthForHeight(const NContentData& content, NDrawer& drawer, int height) const = 0;
    /** The height that it needs in a width, and how much it uses of that. */
    virtual NSize GetSizeForWidth(const NContentData& content, NDrawer& drawer, int width) const = 0;
    virtual bool CanWrap() const { return true; }
};
