#pragma once

#include "gui/content/NHorizontalObjectLayout.h"
#include "gui/content/NSTMLAttributes.h"
#include "gui/content/NSTMLItem.h"
#include "gui/content/NVerticalObjectLayout.h"

/** A part of a rich text that is no text. It has its natural size, or more where its attributes say so. */
class NSTMLObject : public NSTMLItem {
public:
    virtual NSize GetNaturalSize(const NSTMLContext&) const { return {1, 1}; }

    NSize Measure(const NSTMLContext& context, NSize room) const override;
    int GetMinimalWidth(const NSTMLContext& context) const override;
    void Paint(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const override;

protected:
    explicit NSTMLObject(const NSTMLAttributes& attributes, NSTMLSize usualWidth = {});

    virtual void Draw(const NSTMLContext& context, const NRect& rectangle, bool isInverted) const = 0;

private:
    NSTMLSize width_;
    NSTMLSize height_;
    NHorizontalObjectLayout column_ = NHorizontalObjectLayout::Left;
    NVerticalObjectLayout row_ = NVerticalObjectLayout::Center;
};
