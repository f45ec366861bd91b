#pragma once

#include "gui/content/NAlignment.h"
#include "gui/core/NStretch.h"

/** How the layout of its parent places a control in its cell. */
struct NPlacement {
    NSize ratio = {100, 100};  // its share of the free space; along an axis without one it keeps its size
    NSize border = {0, 0};     // empty space at each side
    NAlignment alignment = NAlignment::Left;
    int space = 0;        // after it, beside the usual gap
    NSize span = {1, 1};  // columns and rows of a grid
};

/** How a control behaves. Changes count from the next event, layout or painting on. */
struct NControlOptions {
    NPlacement placement;

    // Its size.
    NSize minimalClientSize = {0, 0};      // the least size inside its frame, in design units
    bool autodetectsMinimalSize = true;    // its least size is what its contents need
    bool hasStandardSize = true;           // is at least as large as usual for its type
    bool hasExactSize = false;             // shrinks to its contents, too
    bool adaptsSize = true;                // grows with its contents, in windows that ask for it
    bool isPlastic = false;                // one extent follows from the other, as with texts that wrap
    bool adaptsPlasticSize = false;        // takes the proportions of the screen
    double plasticProportion = 1;          // factor on the width-to-height ratio of the screen
    bool coversFreeChildren = true;        // is as large as the children that no layout holds ask for
    bool ratioFollowsMinimalSize = false;  // shares space in proportion to the contents

    // Its place.
    bool isOverlay = false;      // stands in the whole parent, above its frame and caption
    bool isScrollFixed = false;  // stays where it is when the parent scrolls
    int collapseGroup = 0;       // all with this number in a window collapse together

    // Mouse and keyboard.
    bool takesInput = true;           // without it, its parent gets the mouse, and nobody the focus
    bool isTabStop = true;            // can have the focus
    bool capturesMouse = true;        // from a press to the release
    bool letsPressesThrough = false;  // presses reach its parent, too
    bool isMouseTransparent = false;  // leaves the cursor to its parent
    bool followsMouse = false;        // looks different under the mouse and when pressed
    bool showsPress = true;
    bool showsLinkCursor = false;  // a press posts OnPress
    bool postsOwnClicks = false;   // OnClick means more than a click of the mouse
    bool activatesWindow = true;   // when it is clicked
    bool wantsKeys = false;        // all of them: otherwise the space bar stays the host's
    bool usesArrows = false;       // with Home and End, which the host loses once the control is clicked
    bool acceptsFiles = false;     // takes files that are dropped on it

    // Its look.
    bool belongsToStyle = false;  // the style has made it: it stays when the other children go
    bool hasTextShadow = true;
    bool hasPlainFrame = false;  // the thin frame of windows
    bool isInverted = false;     // while it paints a selected part

    // Its timer.
    bool ticksUnseen = false;  // goes on while the host's window is hidden

    // Help.
    bool usesParentHelp = false;
    bool isHelpGroup = false;    // its help is that of its children
    bool collectsHelp = true;    // its help includes that of its caption buttons and children
    bool isListedInHelp = true;  // its parent's help includes its own
    bool isDocumented = true;    // in the written documentation, with all inside
    bool isMainWindow = false;   // stands for the whole product in the documentation

    // What is kept in state files.
    bool isCollapsable = false;  // can be reduced to its caption
    bool savesState = true;      // its parent's state includes its own
    bool savesChildrenState = true;
};
