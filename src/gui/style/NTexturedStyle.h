#pragma once

#include "gui/style/NBaseStyle.h"
#include "gui/style/NStyleElements.h"

class NCheckBox;
class NProgressBar;
class NRotator;
class NScrollBar;
class NTracker;

/** Paints controls with the pictures and colours of one of the styles that are installed. */
class NTexturedStyle : public NBaseStyle {
public:
    NString stylesFolder;  // instead of the usual ones

    NStyleDescription GetDescription() const override;
    NString GetStylesFolder() const override;
    const NString& GetStyleName() const { return styleName_; }
    /** The names of all that are installed. */
    NStringList GetStyleNames() const;
    /** Loads the style that is asked for, or else "Default", "Silver" or the first there is. */
    void LoadConfiguration(const NXMLItem& configuration) override;
    /** Loads the one that comes with the plug-in, whatever the user has installed. */
    void LoadOwnStyle(NXMLItem configuration);
    void SaveConfiguration(NXMLItem& configuration) const override;
    bool ShowConfigurationWindow(NControl* owner) override;
    void Initialize() override;

    NSize GetSizeForClient(const NControl& control, NSize clientSize) const override;
    FrameRectangles GetFrameRectangles(const NControl& control) const override;
    void UpdateControlState(NControl& control) override;
    void ReleaseControlState(NControl& control) override;
    NButton* GetMirrorCaptionButton(const NControl& control, const NCaptionButton& button) const override;

    void PaintBackground(NControl& control, NDrawer& drawer) const override;
    NRect OffsetPressedContent(const NControl& control, NRect content) const override;
    void PaintItemCheckBox(NDrawer& drawer, const NRect& rectangle, NCheckBoxState state) const override;
    void PaintItemBackground(const NControl& list, NDrawer& drawer, const NRect& row, bool isSelected,
                             bool isCurrent) const override;
    void PaintTreeExpander(NDrawer& drawer, const NRect& box, NPoint center, bool isOpen) const override;
    void PaintTreeLine(NDrawer& drawer, NPoint from, NPoint to) const override;
    void PaintTabItem(NDrawer& drawer, const NRect& tab, bool isSelected) const override;
    void PaintMenuBarItem(NDrawer& drawer, const NRect& item, bool isSelected) const override;
    void PaintSplitter(NDrawer& drawer, const NRect& divider, NAxis axis) const override;

    double GetTrackerValueAt(const NControl& tracker, int x) const override;
    NRect GetTrackerValueButtonRectangle(const NControl& tracker) const override;
    ScrollBarSizes GetScrollBarSizes(const NControl& scrollBar) const override;

protected:
    int GetCaptionHeight(NControlType type, NCaptionType caption, bool withSpaceBelow) const override;
    NSize GetFrameBorder(NControlType type) const override;

private:
    void RaiseControlSizes();

    const NStyleFrameElement* FindFrame(NControlType type) const;
    const NStyleCaption* FindCaption(NControlType type, NCaptionType caption) const;
    /** What lies under a control of the type, or null. */
    const NStyleBitmaps* FindImage(NControlType type) const;

    bool PaintByClass(const NControl& control, NDrawer& drawer) const;
    void PaintSizeGrip(NDrawer& drawer) const;
    void PaintCheckBox(const NCheckBox& box, NDrawer& drawer) const;
    void PaintTracker(const NTracker& tracker, NDrawer& drawer) const;
    void PaintProgressBar(const NProgressBar& bar, NDrawer& drawer) const;
    void PaintRotator(const NRotator& rotator, NDrawer& drawer) const;
    void PaintKnob(const NRotator& knob, NDrawer& drawer) const;
    void PaintScrollBar(const NScrollBar& bar, NDrawer& drawer) const;
    void PaintFrame(const NStyleFrameElement& frame, const NControl& control, NDrawer& drawer) const;
    /** Where a slider has its bar, beside the button for the number. */
    NRect GetBarRectangle(const NControl& tracker) const;

    NString styleName_;

    NStyleFrameElement window_, panel_, control_, menu_, edit_;
    NStyleButtonElement button_, captionButton_;
    NStyleCheckElement checkBox_, radioButton_;
    NStyleSliderElement tracker_, progressBar_;
    NStyleRotaryElement rotator_, knob_;
    NStyleScrollBarElement hScrollBar_, vScrollBar_;
    NStyleItemBarElement tabSet_, menuBar_;
    NStyleItemCheckBox itemCheckBox_;
    NStyleListElement listControl_, menuItems_;
    NStyleTreeLines treeLines_;
    NStyleSplitterElement splitter_;
};
