#pragma once

#include <array>

#include "core/NList.h"
#include "gui/draw/NBitmapLayout.h"
#include "gui/draw/NDrawer.h"

class NBaseStyle;
class NXMLItem;

// A part of a control looks different in each state: under the mouse, pressed, disabled ... Attributes of the
// whole part hold for all its states, and those of a state for all its images.

/** How an image grows, and how the main colours tint it. */
struct NStyleImageLayout {
    NSize minimalSize;  // of the places that it is for
    NBitmapLayout growth;
    std::array<std::uint8_t, 4> tints = {};  // how strong each main colour is
    bool takesSaturation = true;             // of the main colours, beside their hue

    void Load(const NXMLItem& item, const NBaseStyle& style);

    void Tint(NBitmap& bitmap, const NBaseStyle& style) const;
    void Tint(NColor& color, const NBaseStyle& style) const;
};

/** What is drawn over the image of a state: a fill and an outline. */
struct NStyleAppearance {
    NSize size;                     // of a state without images
    bool hasSizeOfCorners = false;  // its controls may be smaller than its images
    NColorOp mode = NColorOp::Alphablend;
    std::uint8_t imageAlpha = 255;
    NColor fill;
    NColor outline;
    NSize inset;
    int cornerSize = 0;
    int gradient = 0;  // how much lighter or darker the fill is in the middle

    void Load(const NXMLItem& item, const NBaseStyle& style);

private:
    void LoadSize(const NXMLItem& item, const NBaseStyle& style);
};

/** A picture, tinted when it is loaded. */
struct NStyleImage {
    NStyleImageLayout layout;
    NBitmap bitmap;
    NSize room;  // of controls that it is the ground of

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

/** What a part looks like in one state. The first image that has enough room is drawn. */
struct NStyleImageList {
    bool isPresent = false;
    NStyleAppearance look;
    NStyleImageLayout layout;  // where its images have none of their own
    NList<NStyleImage> images;

    void Load(const NXMLItem& item, const NBaseStyle& style);

    /** The size of the first image. */
    NSize GetSize() const;
    /** The least size of controls that stand on it. */
    NSize GetNaturalSize() const;

    void Paint(NDrawer& drawer, const NRect& rectangle, std::uint8_t alpha, bool isCentered) const;

private:
    const NStyleImage* FindImage(NSize room) const;
};

/** What a part of a control looks like in all states. */
class NStyleBitmaps {
public:
    NSize border;          // of the control's frame
    NPoint contentOffset;  // of what it shows

    /** Throws when the definition has nothing for the normal state. */
    void Load(const NXMLItem& item, const NBaseStyle& style);

    const NStyleImageList& GetNormal() const { return states_.back().list; }

    // Painting shows the drawer's state.
    void Paint(NDrawer& drawer, const NRect& rectangle) const;
    /** Puts the image into the middle, smaller where it has no room, on a flat fill. */
    void PaintCentered(NDrawer& drawer, const NRect& rectangle) const;
    /** Begins at the top, and is as high as the picture by itself. */
    void PaintAtNaturalHeight(NDrawer& drawer, const NRect& rectangle) const;

private:
    struct State {
        NStyleImageList list;
        std::uint8_t alpha = 255;
    };
    struct Shown {
        const NStyleImageList& list;
        std::uint8_t alpha;
    };
    /** Nothing before the definition is loaded. */
    Shown Choose(int controlState) const;

    std::array<State, 7> states_;
};
