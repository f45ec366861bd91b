#pragma once

#include "core/NEventTarget.h"
#include "core/NString.h"
#include "gui/core/NCheckBoxState.h"
#include "gui/draw/NAxis.h"
#include "gui/draw/NColor.h"
#include "gui/draw/NControlState.h"
#include "gui/draw/NDrawingStyle.h"
#include "gui/draw/NStdCursor.h"

class NAlphaMask;
class NBitmap;
class NButton;
class NCaptionButton;
class NControl;
class NCursor;
class NDrawer;
class NFont;
class NStream;
class NXMLItem;
struct NSystemEvent;

/** What users read when they choose a style. */
struct NStyleDescription {
    NString kind;
    NString description;
    NString maker;
    int majorVersion = 0;
    int minorVersion = 1;
};

/**
 * Gives all controls their look: colours, fonts, images, the sizes of frames, and all painting that is not
 * content. Controls ask it each time and keep nothing.
 */
class NStyle : public NEventTarget, public NDrawingStyle {
public:
    virtual NStyleDescription GetDescription() const = 0;

    // Where it comes from: a resource package with its definition, and what the user has set up.
    virtual void LoadResources(NStream& package) = 0;
    virtual void SaveResources(NStream& package) const = 0;
    virtual NString GetStylesFolder() const;
    virtual void LoadConfiguration(const NXMLItem&) {}
    virtual void SaveConfiguration(NXMLItem&) const {}
    /** Lets the user set it up. True when something has changed. */
    virtual bool ShowConfigurationWindow(NControl* /*owner*/) { return false; }
    /** Builds it from its definition, also again when that has changed. */
    virtual void Initialize() = 0;

    // What controls draw with. It belongs to the style and stays at its address.
    virtual const NCursor& GetCursor(NStdCursor cursor) const = 0;
    virtual std::uint8_t GetTextShadowAlpha(const NControl&) const { return 255; }

    // Sizes. The frame lies around the client area, the caption above it.
    virtual NSize GetDefaultSize(const NControl& control) const = 0;
    virtual NSize GetMinimalClientSize(const NControl& control) const = 0;
    virtual NSize GetSizeForClient(const NControl& control, NSize clientSize) const = 0;
    /** Where it is 0, a collapsed control keeps its extent. */
    virtual NSize GetCollapsedSize(const NControl& control) const = 0;
    virtual int AddFrame(const NControl& control, NAxis axis, int clientExtent) const = 0;
    virtual int RemoveFrame(const NControl& control, NAxis axis, int extent) const = 0;
    struct FrameRectangles {
        NRect frame;
        NRect client;
    };
    virtual FrameRectangles GetFrameRectangles(const NControl& control) const = 0;
    /** Points count from the control's corner. */
    virtual bool IsPointInside(const NControl& control, NPoint point) const = 0;
    /** What the user sees of a window. An empty mask stands for all of it. */
    virtual NAlphaMask GetWindowShape(const NControl& window) const;
    virtual bool IsPointInCaption(const NControl& control, NPoint point) const = 0;

    // What the style keeps with a control, and renews with each layout.
    virtual void UpdateControlState(NControl&) {}
    virtual void ReleaseControlState(NControl&) {}
    /** The control that shows a caption button, or null. */
    virtual NButton* GetMirrorCaptionButton(const NControl&, const NCaptionButton&) const { return nullptr; }

    /** Sees what happens to a control before the control does. True ends the event. */
    virtual bool HandleControlEvent(NControl&, const NSystemEvent&) { return false; }

    // Painting. Disabled and pressed parts are painted in a drawer with that state.
    virtual void PaintBackground(NControl& control, NDrawer& drawer) const = 0;
    /** Where a control shows its content: pressed buttons move it. */
    virtual NRect OffsetPressedContent(const NControl& control, NRect content) const = 0;
    virtual void PaintItemCheckBox(NDrawer& drawer, const NRect& rectangle, NCheckBoxState state) const = 0;
    virtual void PaintItemBackground(const NControl& list, NDrawer& drawer, const NRect& row, bool isSelected,
                                     bool isCurrent) const = 0;
    virtual void PaintTreeExpander(NDrawer& drawer, const NRect& box, NPoint center, bool isOpen) const = 0;
    virtual void PaintTreeLine(NDrawer& drawer, NPoint from, NPoint to) const = 0;
    virtual void PaintTabItem(NDrawer& drawer, const NRect& tab, bool isSelected) const = 0;
    virtual void PaintMenuBarItem(NDrawer& drawer, const NRect& item, bool isSelected) const = 0;
    /** The divider can be moved along the axis. */
    virtual void PaintSplitter(NDrawer& drawer, const NRect& divider, NAxis axis) const = 0;

    // Sliders and scroll bars.
    /** The value there, as a part of the range. */
    virtual double GetTrackerValueAt(const NControl& tracker, int x) const = 0;
    /** Empty for a slider that shows no number. */
    virtual NRect GetTrackerValueButtonRectangle(const NControl& tracker) const = 0;
    struct ScrollBarSizes {
        int arrow = 0;  // the room that one takes at each end
        int minimalThumb = 0;
    };
    virtual ScrollBarSizes GetScrollBarSizes(const NControl& scrollBar) const = 0;
};
