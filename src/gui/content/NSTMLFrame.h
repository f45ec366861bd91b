#pragma once

#include "gui/content/NSTMLAttributes.h"
#include "gui/content/NSTMLItem.h"

/** What lies around and under a part of a rich text. */
struct NSTMLFrame {
    int padding = 0;  // in design units
    int border = 0;   // so many lines around the padding, in the colour of texts
    std::uint8_t borderAlpha = 255;
    std::uint8_t fillAlpha = 0;  // opacity of a ground in the colour of texts
    NColor fill = {};            // colour of a ground that has its own
    bool isInverted = false;     // a light ground under dark texts

    void ReadBorder(const NSTMLAttributes& attributes);
    void ReadFill(const NSTMLAttributes& attributes);

    /** In pixels. */
    int GetInset(const NDrawer& drawer) const;

    /** Returns whether the content is drawn inverted. */
    bool Paint(const NSTMLContext& context, NRect rectangle, bool isOutsideInverted) const;

private:
    NColor GetFill(NColor textColor, bool isOutsideInverted) const;
};

/** A colour of the same hue that is as dark as the other one is bright. */
inline NColor NInvertBrightness(NColor color) {
    NHSV hsv = color.ToHSV();
    hsv.value = 255 - hsv.value;
    return NColor::FromHSV(hsv, color.alpha);
}
