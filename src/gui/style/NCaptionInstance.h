#pragma once

#include "core/NEventTarget.h"
#include "gui/core/NCaptionButton.h"
#include "gui/draw/NStdIcon.h"

class NButton;
class NControl;
class NDrawer;
class NPanel;
struct NStyleCaption;

/**
 * What a style adds to a control with a caption: a panel over the caption, with the buttons that belong
 * there. It stays with the control, and each button that shows an NCaptionButton with that.
 */
class NCaptionInstance : public NEventTarget {
public:
    explicit NCaptionInstance(NControl& control);
    ~NCaptionInstance() override;

    /** Shows what the control has now. Without a caption it hides all. */
    void Update(const NStyleCaption* caption);

    void PaintText(NDrawer& drawer, const NStyleCaption& caption, NColor color) const;

    /** The button that shows a caption button, or null. */
    static NButton* FindMirror(const NCaptionButton& button);

private:
    template <auto onClick, auto onRightClick = onClick>
    void ShowStandardButton(NButton*& button, NString name, NStdIcon icon, bool isShown);
    void ShowMirror(NCaptionButton& captionButton, int index);
    NButton& AddButton(NString name, NContentDataRef content);
    void Show(NButton& button);

    bool CanMaximize() const;
    bool CanMinimize() const;

    void OnClose();
    void OnMaximize();
    void OnMinimize();
    void OnCollapse();
    template <bool isRightClick> void OnHelp(const NOnClickParams& click);
    void OnDoubleClick();

    NControl& control_;
    NPanel& panel_;
    NButton* closeButton_ = nullptr;
    NButton* maximizeButton_ = nullptr;
    NButton* minimizeButton_ = nullptr;
    NButton* collapseButton_ = nullptr;
    NButton* helpButton_ = nullptr;
};
