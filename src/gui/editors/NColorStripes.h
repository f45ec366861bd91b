#pragma once

#include <vector>

#include "gui/content/NContentCustomItem.h"
#include "gui/draw/NColor.h"

/** A picture of colours side by side. */
class NColorStripes final : public NContentCustomItem {
public:
    /** Each stripe is as wide as it is high, times the factor. */
    explicit NColorStripes(std::vector<NColor> colors, int widthFactor = 1)
        : colors_(std::move(colors)), widthFactor_(widthFactor) {}

    void Paint(const NContentData& content, NDrawer& drawer, const NRect& rectangle) const override;
    NSize GetNaturalSize(const NContentData& content, NDrawer& drawer) const override;

private:
    const std::vector<NColor> colors_;
    const int widthFactor_;
};
