#pragma once

#include "gui/core/NCaptionType.h"
#include "gui/core/NCheckBoxState.h"
#include "gui/draw/NStdFont.h"
#include "gui/style/NStyleBitmaps.h"
#include "gui/style/NStyleTable.h"

// What the definition says of each kind of control.

/** The caption of a frame, in one of its sizes. */
struct NStyleCaption {
    NStyleBitmaps images;
    NColor textColor = NColor::FromRGB(255, 255, 255);
    NColorOp textMode = NColorOp::Alphablend;
    NStdFont font = NStdFont::Normal;
    int textOffset = 0;  // rows down
    bool centersText = true;

    int height = 0;
    int spaceBelow = 0;                // before the contents of the frame
    int imageHeight = 0;               // of the band that its images fill
    bool isBackgroundBelow = false;    // the panel's background begins below the band
    NRect panelBorder = {0, 0, 0, 0};  // from the edges of the band to the buttons and the text

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleFrameElement {
    NStyleBitmaps image;
    NStyleTable<NCaptionType, NStyleCaption> captions;  // none of the first type

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleButtonElement {
    NStyleBitmaps image;
    NPoint pressedOffset;  // of its content

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleCheckElement {
    NStyleBitmaps image;
    NStyleTable<NCheckBoxState, NStyleBitmaps> boxes;

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

/** A bar that is filled as far as a value goes. */
struct NStyleSliderElement {
    NStyleBitmaps image;
    NStyleBitmaps selector;  // from the start to the end of the range
    bool isImageUnderSelector = false;
    int selectorBorder = 0;     // columns at each end that stand for no values
    NStyleBitmaps valueButton;  // behind the number, at the right
    int valueButtonWidth = 0;   // 0 without one

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

/** A dial with a pointer. */
struct NStyleRotaryElement {
    NStyleBitmaps image;
    NStyleBitmaps selector;
    NStyleBitmaps valueButton;    // the ground of the whole knob
    double baseAngle = 0.785398;  // of both ends, from straight down
    double selectorRatio = 0.5;   // from the centre to the rim

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleScrollBarElement {
    NStyleBitmaps image;
    NStyleBitmaps locator;
    int arrowSize = 0;

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

/** A row of tabs or menus. */
struct NStyleItemBarElement {
    NStyleBitmaps image;
    NStyleBitmaps item;
    NStyleBitmaps selectedItem;

    void Load(const NXMLItem& bar, const NBaseStyle& style);
};

/** The boxes in the rows of lists, trees and menus. */
struct NStyleItemCheckBox {
    NStyleTable<NCheckBoxState, NBitmap> boxes;
    std::uint8_t alpha = 255;

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

/** The rows of lists, trees and menus. */
struct NStyleListElement {
    NStyleBitmaps selector;
    NStyleBitmaps selectedItem;

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleTreeLines {
    NColor lineColor = NColor::FromRGB(0, 0, 0, 160);
    NColor fillColor = NColor::FromRGB(192, 192, 192, 192);
    int crossOffset = 3;  // from the edge of a box to the cross in it

    void Load(const NXMLItem& item, const NBaseStyle& style);
};

struct NStyleSplitterElement {
    NStyleBitmaps vertical;
    NStyleBitmaps horizontal;

    void Load(const NXMLItem& item, const NBaseStyle& style);
};
